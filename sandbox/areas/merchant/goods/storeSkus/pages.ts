/*
 * Builds the samples of the spec and SKU pages from one goods, so that the lists they start with
 * agree with its details. `detailsOf` needs the origin, which is why the samples come from a
 * function.
 */
import type { PageSample } from '../../../../core/pages'
import { goodsNamed } from '../../../mall/goods'
import { startIn } from '../../shops'
import { detailsOf } from '../details'

/**
 * Extra keys are merged into the start state and win over equal ones, so a page keeps its shop as
 * well as its own data.
 */
const online = (stored = {}) => ({ as: '13800000004', stored: { ...startIn(2, 1), ...stored } })
const spectitle = { spcname: '规格', spcnameval: '净含量', spcname_id: 1, spcnameval_id: 5 }

export function pages(origin: string): PageSample[] {
  const tea = goodsNamed('小青柑')
  const detail = detailsOf(tea, origin)
  // Takes the values of the first two specs only, in the `attr_value` shape; a third spec would be
  // left out.
  const [specOneList1, specOneList2] = tea.specs.map(({ values }) =>
    values.map(({ id, text }) => ({ id, attr_value: text })),
  )
  // Renames the SKU fields of the details to those of an editor row: `sku_value` becomes `gav_id`
  // and `sku_stock` becomes `g_goods_num`.
  const specList = detail.data.goods_sku.map(sku => ({
    gav_id: sku.sku_value,
    sku_title: sku.sku_title,
    g_price: sku.sku_price,
    sku_member_discount: sku.sku_member_discount,
    g_goods_num: sku.sku_stock,
    gs_sku_thumb: sku.sku_thumb,
  }))
  return [
    {
      route: 'pages/business/goodsManage/goodsSpecifications',
      ...online({ specList, specMainList: detail.spec_id_arr, specOneList1, specOneList2 }),
    },
    {
      route: 'pages/business/goodsManage/SpecificationsName',
      ...online(),
      query: { specName: JSON.stringify({ spectitle }) },
    },
    {
      route: 'pages/business/goodsManage/Specifications',
      ...online({ invents: { inventory: 2, detail }, isGoodsEdit: true, hasSku: true }),
      query: spectitle,
    },
    { route: 'pages/business/goodsManage/addSpecifications', ...online(), query: { spcname_id: 1, index: 0 } },
    {
      route: 'pages/business/goodsManage/addSpecificationsValue',
      ...online(),
      query: { id: 5, index: 0, attr_name: '袋装', spcname_id: specOneList1![0]!.id },
    },
    {
      route: 'pages/business/goodsManage/SpecificationsDetail',
      ...online({ specifications: detail.combination_attr }),
    },
    { route: 'pages/business/goodsManage/SpecificationsDetail', ...online({ inventory: { inventory: 1, detail } }) },
  ]
}
