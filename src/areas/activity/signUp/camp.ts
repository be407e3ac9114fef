import type { ApplyAnswer, CampAnswers, CampSummary, SummaryRow } from './api'

/** A camp takes its answers as a flat form, with the region in three fields. */
export function toCampAnswers(answers: ApplyAnswer[]) {
  const { area, ...fields } = Object.fromEntries(answers.map(({ type, value }) => [type, value]))
  const [province_id, city_id, district_id] = [area].flat()
  return { ...fields, province_id, city_id, district_id } as CampAnswers
}

const labels: CampSummary = {
  name: '姓名',
  gender: '性别',
  mobile: '手机号',
  idcard: '身份证号',
  meet_name: '对接人',
  area_name: '所在区域',
}
export const campSummaryRows = (summary: CampSummary): SummaryRow[] =>
  Object.entries(labels).map(([field, key]) => ({ key, title: summary[field as keyof CampSummary] }))
