import type { GoodsDetails } from '@/areas/merchant/goods/api'
import { yuan } from '../../../core/money'
import { freightTemplates } from '../../mall/freight'
import { cheapest, totalStock, valueTexts, type Goods } from '../../mall/goods'
import { descriptionOf } from '../../mall/listing'
import { categories } from '../../mall/shops'
import { specNamed } from './specs'

/** What the store list and the store editor both read of an online shop's goods. Pictures are paths here. */
export const summaryOf = (one: Goods) => ({
  g_id: one.id,
  g_title: one.title,
  g_price: yuan(cheapest(one).fullPrice),
  g_member_discount: yuan(cheapest(one).price),
  g_goods_num: totalStock(one),
  goods_details: { gd_main_figure: one.pictures[0]!, gd_goods_img: JSON.stringify(one.pictures.slice(1)) },
  goods_sku: skusOf(one).map(sku => ({
    id: sku.id,
    sku_value: sku.values,
    sku_title: valueTexts(one, sku).join(' '),
    sku_price: yuan(sku.fullPrice),
    sku_member_discount: yuan(sku.price),
    sku_stock: sku.stock,
    sku_thumb: sku.picture,
  })),
})

const skusOf = (one: Goods) => (one.specs.length ? one.skus : [])

export function detailsOf(one: Goods, origin: string): GoodsDetails {
  const summary = summaryOf(one)
  const template = freightTemplates.get(one.template)
  const specs = one.specs.map(({ name }) => ({ id: specNamed(name).id, attr_name: name }))
  const pairs = skusOf(one).map(sku => {
    const [attr_name = '', attr_value = ''] = valueTexts(one, sku)
    return { id: sku.id, attr_name, attr_value, gav_id: JSON.stringify(sku.values), createtime: one.createdAt }
  })
  return {
    data: {
      ...summary,
      goods_details: {
        ...summary.goods_details,
        gd_attribute: one.parameters.length ? JSON.stringify(one.parameters) : null,
        gd_description: descriptionOf(one, origin),
      },
      sku_value: specs.map(({ id }) => id),
      g_spec_id_arr: specs.map(({ id }) => id).join(','),
      g_distribution: one.delivery,
      g_template_id: one.template,
      g_keywords: one.keywords,
      category_id: one.category,
      category_name: categories.get(one.category)!.name,
      g_index_is_show: one.isOnShopHome ? 0 : 1,
      g_virtual_sales: one.showsVirtualSales ? 1 : 0,
      g_interests_protection: JSON.stringify(one.protections),
    },
    freight_template: template ? { ft_title: template.title } : null,
    spec_id_arr: specs,
    sku_value: skusOf(one).map(sku => sku.values),
    sku: (one.specs[0]?.values ?? []).map(({ text }) => ({
      title: text,
      attr_value: pairs.flatMap(pair => (pair.attr_name === text ? pair.attr_value : [])).join(''),
    })),
    combination_attr: pairs,
  }
}
