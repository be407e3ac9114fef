import { reactive, toRefs } from 'vue'
import { useKeptForm } from '@/common/data/keptForm'
import { useRecord } from '@/common/data/record'
import { request, type Id } from '@/config/request'
import { modal } from '@/kit/dialogs'
import { isText, isTextOrNumber, listOf, optional, recordWith, type Shape } from '@/kit/shape'
import type { ShopId } from '../../api'
import { withShopId } from '../../current'
import type { FreightTemplate } from './api'
import { createFreightDraft, fees } from './draft'

const isEntries = optional(listOf(recordWith({ ftr_province_id: isTextOrNumber })))
export const isRegions: Shape = value =>
  Array.isArray(value) ? !value.length : recordWith({ 2: isEntries, 3: isEntries })(value)
export const isTemplate = recordWith({ ft_id: isTextOrNumber, ft_title: isText, freight_template_region: isRegions })

/** Without an id: the current shop's. */
export const readTemplates = (shopId?: ShopId) =>
  withShopId(shopId, shop_id => request('freight_template/tdlList', { shop_id }, { isBusiness: 1, isReturn: 1 }))

/** A shop's templates. */
export function useFreightTemplates({ shopId, silent }: { shopId?: ShopId; silent?: boolean }) {
  return useRecord(() => readTemplates(shopId), { silent, shape: Array.isArray })
}

interface Edited {
  shopId?: ShopId
  /** Empty for a new template. */
  id?: Id
  /** What the list handed over. Without it, as after a reload, the template is read from the host. */
  handed?: Omit<FreightTemplate, 'ft_id'>
}

/**
 * The draft of a freight editor. Show the form only with `record.data`: saved without its provinces or its stored
 * entries, a template would ship free everywhere.
 */
export function useFreightDraft({ shopId, id, handed }: Edited) {
  const draft = createFreightDraft()
  const { ft_title, paid, refused } = toRefs(draft)
  const restore = useKeptForm(reactive({ ft_title, paid, refused }))

  async function findTemplate(): Promise<Edited['handed']> {
    if (!id) return { ft_title: '', freight_template_region: [] }
    if (handed) return handed
    const { code, data } = await readTemplates(shopId)
    return code === 200 ? data?.find(({ ft_id }) => String(ft_id) === String(id)) : undefined
  }

  const record = useRecord(
    async () => {
      const [{ code, msg, data: provinces }, template] = await Promise.all([
        request('cart/getAreaDatas', { pid: '', level: 1 }, { base: 'second' }),
        findTemplate(),
      ])
      const isComplete = code === 200 && !!provinces?.length && !!template
      if (isComplete) {
        draft.load(provinces, template.ft_title, template.freight_template_region)
        restore()
      }
      return { code, msg, data: isComplete }
    },
    { once: true, silent: true, shape: Boolean },
  )

  /** The button lies between the provinces and their fees: one stray tap would clear up to 136 typed fields. */
  async function toggleAll() {
    const hasTerms = draft.refused.length || draft.paid.some(entry => fees.some(({ name }) => entry[name]))
    if (hasTerms && !(await modal({ content: '全部包邮后，已填写的运费和不可配送区域将被清空', ok: '全部包邮' })))
      return
    draft.toggleAll()
  }
  return { draft, record, toggleAll }
}
