import { asText } from '@/common/data/parse'
import { request } from '@/config/request'
import { isText } from '@/kit/shape'
import { isServiceGroup, isUsageRule } from '../details/shapes'
import type { ServiceGroup, UsageRule } from '../handover'
import { parseList } from '../jsonText'
import type { StoreBody, StoreDetails } from './api'
import { blankItem, type Draft } from './draft'
import type { EditorKind, LoadedGoods, Saving } from './kind'

function loadedFrom(record: StoreDetails): LoadedGoods {
  const sg_service_detail = parseList<ServiceGroup>(record.sg_service_detail, isServiceGroup)
  const sg_service_rule = parseList<UsageRule>(record.sg_service_rule, isUsageRule)
  return {
    id: record.sg_id,
    figure: asText(record.sg_main_figure),
    shopImg: parseList<string>(record.sg_goods_img, isText),
    draft: {
      item: {
        ...blankItem(),
        g_title: asText(record.sg_title),
        category_id: record.category_id,
        g_keywords: asText(record.sg_keywords),
        g_price: asText(record.sg_price),
        g_member_discount: asText(record.sg_business_ratio),
        g_goods_num: asText(record.sg_stock),
        g_virtual_sales: record.sg_virtual_sales === 1,
      },
      sg_service_detail,
      detail: sg_service_detail.map(group => group.class_name).join(''),
      sg_service_rule,
      rules: sg_service_rule.map(rule => rule.brand_name).join(''),
      remark: asText(record.sg_service_remark),
    },
  }
}

const bodyOf = ({ item, ...draft }: Draft, { shopId, status, main, carousel }: Saving): StoreBody => ({
  sg_goods_img: carousel,
  shop_id: shopId,
  category_id: item.category_id,
  sg_title: item.g_title,
  sg_description: '',
  sg_service_detail: draft.sg_service_detail,
  sg_service_rule: draft.sg_service_rule,
  sg_service_remark: draft.remark,
  sg_price: item.g_price,
  sg_stock: item.g_goods_num,
  sg_virtual_sales: item.g_virtual_sales ? 1 : 0,
  sg_platform_ratio: item.g_member_discount,
  sg_status: status,
  sg_keywords: item.g_keywords,
  sg_main_figure: main,
})

export const storeKind: EditorKind = {
  categoryType: 'nearby',
  carouselShape: 702 / 400,
  hasDescription: false,
  spentKeys: ['service_detail'],
  async load(goods_id) {
    const { code, msg, data } = await request('store_goods/storeDetails', { goods_id }, { isBusiness: 1, isReturn: 1 })
    return { code, msg, data: code === 200 && data?.sg_id ? loadedFrom(data) : undefined }
  },
  save(draft, saving) {
    const body = bodyOf(draft, saving)
    const options = { isBusiness: 1, json: true } as const
    return saving.id
      ? request('store_goods/update', { ...body, sg_id: saving.id }, options)
      : request('store_goods/goodsAdd', body, options)
  },
}
