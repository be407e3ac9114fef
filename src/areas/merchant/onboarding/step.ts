import { computed, reactive, watch } from 'vue'
import { useRecord } from '@/common/data/record'
import { noteEarlierInput } from '@/common/data/unsaved'
import { accepted, request, Unanswered } from '@/config/request'
import { ownPage, usePage } from '@/kit/pages'
import { recordWith } from '@/kit/shape'
import { onlineShop, store } from '../kinds'
import type { Application, CheckedStep } from './api'

/** In an application, any type but 1 counts as a store. */
export const appliedKind = (type: unknown) => (Number(type) === 1 ? onlineShop : store)

/** The path of an onboarding picture on the file CDN. */
export const artPath = (name: string) => `zozive_daz/static/business/${name}`

interface StepOptions {
  needsConfig?: boolean
  /** Fills the form of a modification. It runs once, after the configuration is there. */
  fill: (application: Application) => void
}

export type Step = ReturnType<typeof useStep>

/** What steps 1 to 3 share: their query, the configuration, and the application that a modification starts from. */
export function useStep({ needsConfig = false, fill }: StepOptions) {
  const { query } = usePage<'pages/business/creatShop/step2'>()
  const { key = '', type, shopId = '' } = query
  // Each step takes the place of the one before, so a back press would lose those too.
  if (key) noteEarlierInput(ownPage()!)

  const config = useRecord(() => request('shop/config', {}, { isBusiness: 1 }), {
    once: true,
    immediate: needsConfig && !shopId,
    silent: true,
    shape: recordWith(),
  })
  async function readApplication() {
    if (needsConfig && !config.data) await config.load()
    // Without the lists, the form would send their first entries in place of the application's.
    if (needsConfig && !config.data) throw new Unanswered('failed')
    return request('shop/detail', { shop_id: shopId }, { isBusiness: 1, isReturn: 1 })
  }
  const application = useRecord(readApplication, { once: true, immediate: !!shopId, shape: recordWith() })
  watch(
    () => application.data,
    record => fill(record!),
    { once: true },
  )

  const kind = computed(() => appliedKind(application.data?.shop_type ?? type))
  return reactive({
    key,
    shopId,
    kind,
    config,
    application,
    /** What every following page is opened with. */
    query: computed(() => ({ type: kind.value.type, shopId })),
  })
}

/** Has the host check one step. It gives the key for the next call. */
export async function checkStep(fields: CheckedStep) {
  const options = { isBusiness: 1, isReturn: 1, json: fields.step === 1 } as const
  const data = await accepted(request('shop/check', fields, options))
  if (!data?.check_key) throw new Unanswered('failed')
  return data.check_key
}
