/*
 * Reads and saves the services of offline shops. `storeDetails` gives a service in the form's
 * fields, and both saves pass the sent text through `serviceFrom`, which checks it and returns the
 * fields to set. Nothing is stored until `serviceFrom` has returned, so a refused field leaves the
 * service as it was.
 */
import type { ServiceGroup, UsageRule } from '@/areas/merchant/goods/handover'
import type { StoreBody } from '@/areas/merchant/goods/storeEditor/api'
import { Envelope, type BusinessHandlers, type Texts } from '../../../../core/handlers'
import { yuan } from '../../../../core/money'
import { refuse } from '../../../../core/refuse'
import { serviceDetailOf, services, simpleGoods, type Service } from '../../../local/services'
import { ownShop } from '../../shops'
import { centsFrom, checkNotGivenAway, ownService } from '../own'
import { otherServices, serviceCategories } from './choices'
import { offerFrom, picturesFrom, statusFrom } from './fields'

/**
 * Accepts a category of either level, so a top one such as `otherServices`, which has no children,
 * passes too.
 */
const isCategory = (id: number) =>
  serviceCategories().some(top => [top, ...(top.child ?? [])].some(category => category.id === id))

/** Checks a save and gives the fields that it sets on the service with this id. */
function serviceFrom(sent: Texts<StoreBody>, id: number) {
  if (!sent.sg_title.trim()) refuse('请输入商品名称')
  if (!isCategory(Number(sent.category_id))) refuse('请选择商品分类')
  const pictures = picturesFrom(sent.sg_main_figure, sent.sg_goods_img)
  // `sg_platform_ratio` is passed on as the member price, not as a share: with 0 or empty text,
  // members pay `sg_price`.
  const offer = offerFrom(sent.sg_price, sent.sg_platform_ratio, sent.sg_stock)
  // The single SKU shares the service's id, which is why the id must be known before the fields
  // are built. An old review remark is cleared by each save.
  return {
    status: statusFrom(sent.sg_status),
    reviewRemark: '',
    title: sent.sg_title,
    category: Number(sent.category_id),
    pictures,
    hasBrokenPictures: false,
    skus: [{ id, values: [], points: 0, picture: pictures[0]!, ...offer }],
    groups: (JSON.parse(sent.sg_service_detail) as ServiceGroup[]).map(({ class_name, attribute }) => ({
      name: class_name,
      items: attribute.map(({ name, num, price }) => ({ name, count: num, price: centsFrom(price) })),
    })),
    rules: (JSON.parse(sent.sg_service_rule) as UsageRule[]).map(rule => ({
      title: rule.brand_name,
      text: rule.brand_val,
    })),
    remark: sent.sg_service_remark,
    keywords: sent.sg_keywords,
    showsVirtualSales: sent.sg_virtual_sales === '1',
  } satisfies Partial<Service>
}

export const serviceActions = {
  'store_goods/storeDetails': ({ goods_id }, { user }) => {
    const one = ownService(user, goods_id)
    const { fullPrice, price, stock } = one.skus[0]!
    // The first picture is the main one and the rest travel as a JSON list. A service with
    // category 0 is shown under `otherServices`.
    return {
      sg_id: one.id,
      sg_title: one.title,
      sg_main_figure: one.pictures[0]!,
      sg_goods_img: JSON.stringify(one.pictures.slice(1)),
      category_id: one.category || otherServices.id,
      sg_service_detail: JSON.stringify(serviceDetailOf(one)),
      sg_service_rule: JSON.stringify(one.rules.map(({ title, text }) => ({ brand_name: title, brand_val: text }))),
      sg_service_remark: one.remark,
      sg_keywords: one.keywords,
      sg_price: yuan(fullPrice),
      sg_business_ratio: yuan(price),
      sg_stock: stock,
      sg_virtual_sales: Number(one.showsVirtualSales),
    }
  },
  'store_goods/goodsAdd': (sent, { user }) => {
    const shop = ownShop(user, sent.shop_id)
    if (shop.type !== 2) refuse('该店铺不是线下门店')
    // Services are only marked as erased, so no id comes twice.
    const id = Math.max(...services.all.map(one => one.id)) + 1
    // `serviceFrom` is spread last so that its fields win over the defaults from `simpleGoods`.
    services.add({ ...simpleGoods(id, shop.id, '', '', 0), caps: { points: 0, lucky: 0 }, ...serviceFrom(sent, id) })
    return new Envelope(null, { msg: '添加成功' })
  },
  'store_goods/update': (sent, { user }) => {
    const one = ownService(user, sent.sg_id)
    checkNotGivenAway(one)
    // Changes the service in place, so fields that `serviceFrom` does not give, such as `caps`,
    // keep their values.
    Object.assign(one, serviceFrom(sent, one.id))
    return new Envelope(null, { msg: '修改成功' })
  },
} satisfies Partial<BusinessHandlers>
