import { watchForNewRows } from '@/common/data/newRows'
import { requireCode, requireSuccess } from '@/common/data/reply'
import { sendOnce } from '@/common/data/sendOnce'
import { request, type Id } from '@/config/request'
import type { ShopId } from '../../api'
import { editors, withListsAsText, type FreightBody } from './bodies'
import type { FreightDraft } from './draft'
import { readTemplates } from './templates'

interface Edited {
  editor: keyof typeof editors
  shopId?: ShopId
  /** Empty for a new template. */
  id?: Id
  draft: FreightDraft
}

/** Gives the function that saves a freight editor's template. */
export function useTemplateSender({ editor, shopId, id, draft }: Edited) {
  const { bodyOf, changesAsJson } = editors[editor]
  async function change(ft_id: Id, shop_id: ShopId) {
    const fields = { ft_id, ...withListsAsText(bodyOf(draft, ft_id)), shop_id }
    return requireCode(await request('freight_template/update', fields, { isBusiness: 1, json: changesAsJson }))
  }
  if (id)
    return async (shop_id: ShopId) => {
      const current = requireSuccess(await readTemplates(shop_id))?.find(({ ft_id }) => String(ft_id) === String(id))
      if (current) draft.catchUp(current.ft_title, current.freight_template_region)
      return change(id, shop_id)
    }

  const findNew = watchForNewRows(async () => {
    const { code, data } = await readTemplates(shopId)
    return { code, data: { data: data?.map(template => ({ ...template, id: template.ft_id })) ?? [] } }
  })
  const add = sendOnce<{ shop_id: ShopId; body: FreightBody }, { ft_id: Id }>({
    send: ({ shop_id, body }) => request('freight_template/add', { ...body, shop_id }, { isBusiness: 1, json: true }),
    find: ({ body }) => findNew(({ ft_title }) => ft_title === body.ft_title),
    update: ({ ft_id }, { shop_id }) => change(ft_id, shop_id),
  })
  return (shop_id: ShopId) => add({ shop_id, body: bodyOf(draft) })
}
