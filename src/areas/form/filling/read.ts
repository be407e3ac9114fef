import { useRecord } from '@/common/data/record'
import { useNotice } from '@/common/navigation/notice'
import { isText, recordWith } from '@/kit/shape'

/** Reads a form. A refusal is told in a dialog, after which the page leaves; without an answer it offers a retry. */
export function useFormRecord<Form>(
  ask: () => Promise<{ code: number; msg: string; data: Form | null }>,
  leave: () => unknown,
) {
  const tell = useNotice()
  return useRecord(
    async () => {
      const reply = await ask()
      if (reply.code !== 200) void tell({ content: reply.msg, ok: '知道了' }).then(leave)
      return { ...reply, data: reply.data! }
    },
    { once: true, silent: true, shape: recordWith({ title: isText }) },
  )
}
