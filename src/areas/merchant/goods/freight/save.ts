import { useRecord } from '@/common/data/record'
import { requireCode } from '@/common/data/sendOnce'
import { request, type Id } from '@/config/request'
import type { ShopId } from '../../api'
import { requireSuccess, trackLostAdds } from '../lostAdds'
import type { FreightTemplate } from './api'
import { withListsAsText, type FreightBody } from './bodies'
import { readTemplates } from './templates'

interface Editor {
  shopId?: ShopId
  /** Empty for a new template. */
  id?: Id
  /** `ft_id` is given for a change. */
  bodyOf: (ft_id?: Id) => FreightBody
  /** False: a change goes out as a form. */
  changesAsJson: boolean
}

interface Attempt {
  title: string
  /** The shop's templates before the attempt. Without them, one of the same name can't be told from the new one. */
  before?: FreightTemplate[]
}

/** Gives the function that saves a freight editor's template. After a lost reply it doesn't add a second one. */
export function useTemplateSender({ shopId, id, bodyOf, changesAsJson }: Editor) {
  const existing = useRecord(() => readTemplates(shopId), { silent: true, immediate: !id, shape: Array.isArray })
  const lostAdds = trackLostAdds(async ({ title, before }: Attempt) => {
    if (!before) return undefined
    const isNew = ({ ft_id }: FreightTemplate) => !before.some(old => old.ft_id === ft_id)
    return requireSuccess(await readTemplates(shopId))?.find(one => isNew(one) && one.ft_title === title)?.ft_id
  })

  return async (shop_id: ShopId) => {
    const ft_id = id || (await lostAdds.findAdded())?.id
    const body = bodyOf(ft_id)
    if (ft_id) {
      const fields = { ft_id, ...withListsAsText(body), shop_id }
      return requireCode(await request('freight_template/update', fields, { isBusiness: 1, json: changesAsJson }))
    }
    const sending = request('freight_template/add', { ...body, shop_id }, { isBusiness: 1, json: true })
    return lostAdds.add({ title: body.ft_title, before: existing.data }, sending)
  }
}
