import { asText } from '@/common/data/parse'
import { request, type Id } from '@/config/request'
import { isText, isTextOrNumber, recordWith } from '@/kit/shape'
import type { GoodsDetails, Numeric, Parameter } from '../api'
import { parseList } from '../jsonText'
import { loadedSkuRow } from '../storeSkus/skuRows'
import type { OnlineBody } from './api'
import { blankItem, type Draft } from './draft'
import type { EditorKind, LoadedGoods, Saving } from './kind'

function loadedFrom(goodsInfo: GoodsDetails, id: Id): LoadedGoods {
  const record = goodsInfo.data
  const { gd_main_figure, gd_goods_img, gd_attribute, gd_description } = record.goods_details
  const parameters = parseList<Parameter>(gd_attribute, recordWith())
  const sku = (record.goods_sku ?? []).map(loadedSkuRow)
  return {
    id,
    goodsInfo,
    figure: asText(gd_main_figure),
    shopImg: parseList<string>(gd_goods_img, isText),
    draft: {
      item: {
        ...blankItem(),
        g_title: asText(record.g_title),
        category_id: record.category_id,
        g_keywords: asText(record.g_keywords),
        g_price: asText(record.g_price),
        g_member_discount: asText(record.g_member_discount),
        g_goods_num: asText(record.g_goods_num),
        g_virtual_sales: record.g_virtual_sales === 1,
        g_index_is_show: record.g_index_is_show === 0,
        g_distribution: asText(record.g_distribution),
        g_template_id: record.g_template_id,
        g_spec_id_arr: record.sku_value,
        sku,
        gd_description: asText(gd_description),
        g_interests_protection: parseList<Numeric>(record.g_interests_protection, isTextOrNumber),
      },
      category: asText(record.category_name),
      g_template_text: asText(goodsInfo.freight_template?.ft_title),
      parameterArr: parameters.map(({ name, val }) => ({ title: name, content: val })),
      parameter: parameters.map(({ name, val }) => `${val}-${name}`).join(''),
      hasSpecs: sku.length > 0,
      hasSku: sku.length > 0,
    },
  }
}

function bodyOf({ item, hasSpecs, parameterArr }: Draft, { shopId, status, main, carousel }: Saving): OnlineBody {
  const lowest = (price: 'g_price' | 'sku_member_discount') =>
    item.sku.length ? Math.min(...item.sku.map(row => Number(row[price]))) : null
  return {
    ...item,
    ...(hasSpecs && { g_price: lowest('g_price'), g_member_discount: lowest('sku_member_discount') }),
    gd_main_figure: main,
    gd_goods_img: carousel,
    gd_attribute: Object.fromEntries(parameterArr.map(({ title, content }, at) => [at, { name: title, val: content }])),
    g_index_is_show: item.g_index_is_show ? 0 : 1,
    g_virtual_sales: item.g_virtual_sales ? 1 : 0,
    g_status: status,
    merchant_id: shopId,
    shop_id: shopId,
  }
}

export const onlineKind: EditorKind = {
  categoryType: 'goods',
  carouselShape: 1,
  hasDescription: true,
  spentKeys: ['arrShow', 'arrSku', 'sku'],
  async load(goods_id) {
    const { code, msg, data } = await request('goods/goodsDetails', { goods_id }, { isBusiness: 1, isReturn: 1 })
    return { code, msg, data: code === 200 && data?.data?.goods_details ? loadedFrom(data, goods_id) : undefined }
  },
  save(draft, saving) {
    const body = bodyOf(draft, saving)
    const options = { isBusiness: 1, json: true } as const
    return saving.id
      ? request('goods/update', { ...body, g_id: saving.id }, options)
      : request('goods/goodsAdd', body, options)
  },
}
