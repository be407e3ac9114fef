import type { FreightEntry, FreightRegions } from '@/areas/merchant/goods/freight/api'
import { Envelope, type BusinessHandlers } from '../../../core/handlers'
import { refuse } from '../../../core/refuse'
import { dateTime } from '../../../core/time'
import { freightTemplates } from '../../mall/freight'
import { goods } from '../../mall/goods'
import { ownShop } from '../shops'
import { ownGoods, ownTemplate } from './own'

type Sent = Record<'ft_title' | 'region_json_two' | 'region_json_three', string>

function read({ ft_title, region_json_two, region_json_three }: Sent) {
  if (!ft_title.trim()) refuse('请输入模板名称')
  const paid: FreightEntry[] = JSON.parse(region_json_two)
  const refused: FreightEntry[] = JSON.parse(region_json_three)
  for (const { ftr_province_name, ftr_start_piece, ftr_freight, ftr_add_n, ftr_add_n_price } of paid)
    if (![ftr_start_piece, ftr_freight, ftr_add_n, ftr_add_n_price].every(fee => /^\d+(\.\d{1,2})?$/.test(String(fee))))
      refuse(`请填写${ftr_province_name}的正确运费`)
  return { paid, refused }
}

/** A group without entries is left out, and no groups at all are an empty list. */
function regionsOf(ft_id: number, { paid, refused }: ReturnType<typeof read>): FreightRegions {
  const group = (status: 2 | 3, entries: FreightEntry[]) =>
    entries.length > 0 && {
      [status]: entries.map(entry => ({
        ...entry,
        ft_id,
        ft_title: undefined,
        ftr_id: entry.ftr_id || ft_id * 100 + Number(entry.ftr_province_id) / 10_000,
        ftr_region_status: status,
        ftr_create_time: entry.ftr_create_time || dateTime(Date.now()),
      })),
    }
  return paid.length || refused.length ? { ...group(2, paid), ...group(3, refused) } : []
}

export const freightActions = {
  'freight_template/tdlList': ({ shop_id }, { user }) => {
    const shop = ownShop(user, shop_id)
    return freightTemplates
      .filter(one => one.shop === shop.id)
      .map(({ id, title, regions }) => ({ ft_id: id, ft_title: title, freight_template_region: regions }))
  },
  'freight_template/add': (sent, { user }) => {
    const [shop, entries] = [ownShop(user, sent.shop_id), read(sent)]
    const template = freightTemplates.add({ shop: shop.id, title: sent.ft_title, regions: [] })
    template.regions = regionsOf(template.id, entries)
    return new Envelope(null, { msg: '添加成功' })
  },
  'freight_template/update': (sent, { user }) => {
    const template = ownTemplate(ownShop(user, sent.shop_id).id, sent.ft_id)
    Object.assign(template, { regions: regionsOf(template.id, read(sent)), title: sent.ft_title })
    return new Envelope(null, { msg: '修改成功' })
  },
  'freight_template/del': ({ shop_id, ft_id }, { user }) => {
    const template = ownTemplate(ownShop(user, shop_id).id, ft_id)
    if (goods.find(one => one.template === template.id && one.status !== 'erased')) refuse('该模板正在被商品使用')
    freightTemplates.remove(template)
    return null
  },
  'goods/editFreight': ({ goods_id, g_template_id }, { user }) => {
    const one = ownGoods(user, goods_id)
    one.template = ownTemplate(one.shop, g_template_id).id
    return new Envelope(null, { msg: '修改成功' })
  },
} satisfies Partial<BusinessHandlers>
