import { useRecord } from '@/common/data/record'
import { request, type Id } from '@/config/request'
import { recordWith } from '@/kit/shape'

/** `id` is the sign-up's. */
export const readEvaluation = (id: Id) => request('activity_region/evaluationShow', { id, type: 1 }, { isReturn: 1 })

/** What the form begins with. It needs both answers: without the stored evaluation it would publish blanks over it. */
export const useEvaluation = (id: Id) =>
  useRecord(
    async () => {
      const { data: lists, ...config } = await request('activity_region/evaluationConfig')
      const shown = config.code === 200 ? await readEvaluation(id) : undefined
      return { ...(shown ?? config), data: { lists, stored: shown?.data ?? {} } }
    },
    { once: true, shape: recordWith({ lists: recordWith() }) },
  )
