/*
 * Answers the calls about area reports: which products can be reported, whether an area is taken,
 * and what a user has handed in. A stored report starts in review, the panel's card passes or
 * rejects it, and a rejected one can be changed, which puts it back in review. Handlers and card
 * share the rows of the `reports` table and change them in place.
 */
import type { ReportFields, ReportSubject } from '@/areas/tools/api'
import { pageOf, type Handlers, type Texts } from '../../../core/handlers'
import type { Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { regionPath } from '../../../core/regions'
import { inReview, passed, products, rejected, reports, type Report } from './reports'

/**
 * Derives the wider regions by cutting digits off the district's code: 532901 gives the province
 * 530000 and the city 532900. `isAbout` compares these fields as text with the wanted ones.
 */
const subjectOf = ({ district, productId }: Report) => ({
  province_id: district - (district % 10_000),
  city_id: district - (district % 100),
  district_id: district,
  goods_id: productId,
})
/** An empty field matches all. */
const isAbout = (report: Report, wanted: Texts<ReportSubject>) =>
  Object.entries(subjectOf(report)).every(([field, id]) => ['', String(id)].includes(Reflect.get(wanted, field) ?? ''))

/**
 * Searches the products no longer offered too, because older reports may still name one, as the
 * seeded report 4 does.
 */
const productName = ({ productId }: Report) => products.find(({ id }) => id === productId)!.name
const summaryOf = (report: Report) => ({
  area_name: regionPath(report.district).join('-'),
  name: report.shop,
  goods_name: productName(report),
})

/**
 * Another user's report gets the same refusal as an absent one.
 */
const ownReport = (id: string, user: Person) =>
  reports.find(report => String(report.id) === id && report.userId === user.id) ?? refuse('申报记录不存在')

/**
 * Turns the sent texts into a report's content, for a new report as well as a changed one. The
 * status and the empty reason are part of the result, so a change also clears the remark of the
 * earlier rejection.
 */
function checked(fields: Texts<ReportFields>) {
  const { name, contract_price: price, contract_plan: plan, report_name: reporter, tel } = fields
  const district = Number(fields.district_id)
  if (!regionPath(district).every(Boolean)) refuse('申报区域有误')
  // Holds for changes too: report 4 can't be handed in again until it names another product.
  const product = products.find(({ id, isOffered }) => isOffered && id === Number(fields.goods_id))
  if (!product) return refuse('产品不存在或已下架')
  if (![name, plan, reporter, tel].every(text => text?.trim())) refuse('请填写完整的申报信息')
  // One to eight digits with at most two decimals: '6800.5' passes and is stored as '6800.50',
  // while '1,200' and '.5' are refused.
  if (!/^\d{1,8}(\.\d{1,2})?$/.test(price)) refuse('合作价格式不正确')
  const content = { district, productId: product.id, shop: name, price: Number(price).toFixed(2), plan, reporter, tel }
  return { ...content, status: inReview, reason: '' }
}

export const reportActions = {
  'area_up/goodsIndex': () => ({
    data: products.filter(({ isOffered }) => isOffered).map(({ id, name }) => ({ goods_id: id, goods_name: name })),
  }),
  'area_up/goodsCheck': subject => ({
    is_up: reports.find(report => report.status === passed && isAbout(report, subject)) ? 1 : 0,
  }),
  'area_up/index': ({ page, ...subject }, { user }) => {
    // Passed reports show to everyone, those in review just to their own user. Rejected ones
    // appear in `area_up/unitIndex` alone.
    const isVisible = ({ status, userId }: Report) => status === passed || (status === inReview && userId === user.id)
    const rows = reports
      .filter(report => isVisible(report) && isAbout(report, subject))
      .map(report => ({ ...summaryOf(report), report_name: report.reporter, tel: report.tel }))
    return pageOf(rows.toReversed(), page)
  },
  'area_up/unitIndex': ({ page }, { user }) => {
    const rows = reports
      .filter(({ userId }) => userId === user.id)
      .map(report => ({ ...summaryOf(report), id: report.id, audit_status: report.status }))
    return pageOf(rows.toReversed(), page)
  },
  'area_up/unitShow': ({ id }, { user }) => {
    const report = ownReport(id, user)
    const [province_name, city_name, district_name] = regionPath(report.district)
    return {
      ...subjectOf(report),
      province_name,
      city_name,
      district_name,
      goods_name: productName(report),
      name: report.shop,
      contract_price: report.price,
      contract_plan: report.plan,
      report_name: report.reporter,
      tel: report.tel,
      audit_remark: report.reason,
    }
  },
  'area_up/unitStore': (fields, { user }) => {
    reports.add({ ...checked(fields), userId: user.id })
    return null
  },
  'area_up/unitUpdate': ({ id, ...fields }, { user }) => {
    const report = ownReport(id, user)
    if (report.status !== rejected) refuse('只有被拒绝的申报可以修改')
    // `checked` runs first, so a refused field leaves the report as it was. It returns no id or
    // user id, so both stay.
    Object.assign(report, checked(fields))
    return null
  },
} satisfies Partial<Handlers>
