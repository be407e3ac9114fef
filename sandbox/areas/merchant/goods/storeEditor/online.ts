/*
 * Turns the text fields of the online goods form into a `GoodsDraft` and hands it to `saveGoods`.
 * Adding finds the shop by the sent id, while updating takes the shop of the goods itself. The
 * draft is built in full before `saveGoods` starts, so a field refused here leaves the goods
 * unchanged.
 */
import type { Parameter } from '@/areas/merchant/goods/api'
import type { SkuRow } from '@/areas/merchant/goods/handover'
import type { OnlineBody } from '@/areas/merchant/goods/storeEditor/api'
import type { Id } from '@/config/request'
import { Envelope, type BusinessHandlers, type Texts } from '../../../../core/handlers'
import { refuse } from '../../../../core/refuse'
import { shops, type Shop } from '../../../mall/shops'
import { ownShop } from '../../shops'
import { ownGoods } from '../own'
import { saveGoods, type GoodsDraft } from '../save'
import { specNames, specValues } from '../specs'
import { deliveryMethods } from './choices'
import { offerFrom, picturesFrom, statusFrom } from './fields'

/**
 * Turns the sent spec and value ids into names and texts, because a draft carries text;
 * `saveGoods` maps them to ids again.
 */
function skusFrom(shop: Shop, sent: Texts<OnlineBody>): Pick<GoodsDraft, 'specs' | 'skus'> {
  const rows: SkuRow[] = JSON.parse(sent.sku)
  const specIds: Id[] = JSON.parse(sent.g_spec_id_arr)
  const specs = specIds.map(id => specNames.get(id)?.name ?? refuse('商品规格有误'))
  // No specs and no rows means goods with one price: a single SKU whose empty `values` matches the
  // empty `specs`.
  if (!specs.length && !rows.length) {
    if (!sent.g_price) refuse('请填写价格或设置商品规格')
    return { specs, skus: [{ values: [], ...offerFrom(sent.g_price, sent.g_member_discount, sent.g_goods_num) }] }
  }
  // `at` is the place within `gav_id`, so value ids must come in the same order as the spec ids. A
  // value of another shop or another spec is refused.
  const textOf = (id: Id, at: number) =>
    specValues.find(one => one.shop === shop.id && one.spec === specs[at] && one.id === Number(id))?.text ??
    refuse('商品规格有误')
  const skus = rows.map(row => ({
    values: row.gav_id.map(textOf),
    picture: row.gs_sku_thumb,
    ...offerFrom(row.g_price, row.sku_member_discount, row.g_goods_num),
  }))
  return { specs, skus }
}

/**
 * The flags differ in sense: '0' puts the goods on the shop's home page, while '1' turns virtual
 * sales on.
 */
const draftFrom = (shop: Shop, sent: Texts<OnlineBody>): GoodsDraft => ({
  status: statusFrom(sent.g_status),
  title: sent.g_title,
  category: Number(sent.category_id),
  template: Number(sent.g_template_id),
  delivery: deliveryMethods.find(name => name === sent.g_distribution) ?? refuse('请选择运送方式'),
  pictures: picturesFrom(sent.gd_main_figure, sent.gd_goods_img),
  parameters: Object.values<Parameter>(JSON.parse(sent.gd_attribute)),
  protections: (JSON.parse(sent.g_interests_protection) as Id[]).map(Number),
  description: sent.gd_description,
  keywords: sent.g_keywords,
  isOnShopHome: sent.g_index_is_show === '0',
  showsVirtualSales: sent.g_virtual_sales === '1',
  ...skusFrom(shop, sent),
})

export const onlineSaveActions = {
  'goods/goodsAdd': (sent, { user }) => {
    const shop = ownShop(user, sent.shop_id)
    saveGoods(shop, draftFrom(shop, sent))
    return new Envelope(null, { msg: '添加成功' })
  },
  'goods/update': (sent, { user }) => {
    const one = ownGoods(user, sent.g_id)
    const shop = shops.get(one.shop)!
    saveGoods(shop, draftFrom(shop, sent), one)
    return new Envelope(null, { msg: '修改成功' })
  },
} satisfies Partial<BusinessHandlers>
