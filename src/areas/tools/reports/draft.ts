import { ismobile } from '@/common/account/formats'
import { firstProblem } from '@/common/data/checks'
import { isWrongNumber } from '@/common/money'
import type { AreaReport, ReportFields, ReportProduct } from '../api'
import { regionNameOf } from './report'

export type Draft = ReturnType<typeof draftOf>

/** A new report starts with the first product. One whose product is gone has none, so that no other is sent unnoticed. */
export function draftOf(products: ReportProduct[], report?: AreaReport) {
  const product = report ? products.find(({ goods_id }) => goods_id === report.goods_id) : products[0]
  return {
    provinceId: report?.province_id ?? '',
    cityId: report?.city_id ?? '',
    districtId: report?.district_id ?? '',
    addressName: report ? regionNameOf(report) : '',
    goodsId: product?.goods_id ?? '',
    name: report?.name ?? '',
    price: String(report?.contract_price ?? ''),
    plan: report?.contract_plan ?? '',
    reportName: report?.report_name ?? '',
    phone: String(report?.tel ?? ''),
  }
}

export const subjectOf = (draft: Draft) => ({
  province_id: draft.provinceId,
  city_id: draft.cityId,
  district_id: draft.districtId,
  goods_id: draft.goodsId,
})

export const fieldsOf = (draft: Draft): ReportFields => ({
  ...subjectOf(draft),
  name: draft.name,
  contract_price: draft.price,
  contract_plan: draft.plan,
  report_name: draft.reportName,
  tel: draft.phone,
})

export function firstFault(draft: Draft) {
  return firstProblem([
    [!draft.districtId, '请选择申报区域'],
    [!draft.name, '请输入店铺名称'],
    [draft.goodsId === '', '请选择产品'],
    [!draft.price, '请输入合作价'],
    [isWrongNumber(draft.price), '请输入正确的合作价'],
    [!draft.plan, '请输入合作方案'],
    [!draft.reportName, '请输入上报人'],
    [!draft.phone, '请输入联系电话'],
    [!ismobile(draft.phone), '请输入正确的联系电话'],
  ])
}
