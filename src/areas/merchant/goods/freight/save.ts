import { sendOnce } from '@/common/data/sendOnce'
import { accepted, request, type Id } from '@/config/request'
import type { ShopId } from '../../api'
import { editors, withListsAsText } from './bodies'
import type { FreightDraft } from './draft'
import { readTemplates } from './templates'

interface Edited {
  editor: keyof typeof editors
  /** Empty for a new template. */
  id?: Id
  draft: FreightDraft
}

/** Gives the function that saves a freight editor's template. */
export function useTemplateSender({ editor, id, draft }: Edited) {
  const { bodyOf, changesAsJson } = editors[editor]
  if (!id)
    return sendOnce((shop_id: ShopId) =>
      request('freight_template/add', { ...bodyOf(draft), shop_id }, { isBusiness: 1, json: true }),
    )

  return async (shop_id: ShopId) => {
    const templates = await accepted(readTemplates(shop_id))
    const current = templates.find(({ ft_id }) => String(ft_id) === String(id))
    if (current) draft.catchUp(current.ft_title, current.freight_template_region)
    const fields = { ft_id: id, ...withListsAsText(bodyOf(draft, id)), shop_id }
    return request('freight_template/update', fields, { isBusiness: 1, json: changesAsJson })
  }
}
