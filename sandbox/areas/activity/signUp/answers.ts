import type { ApplyAnswer, SummaryRow } from '@/areas/activity/signUp/api'
import { isMobile } from '../../../core/fields'
import { picture } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { regionText } from '../../../core/regions'
import { serviceCentres, type Activity } from '../activities'
import { regionIdsOf } from '../offers'
import { blankAnswers, type Answers } from '../signUps'

export const genders = [
  { key: 1, value: '男' },
  { key: 2, value: '女' },
]
export const genderText = (gender: string | number) => genders.find(({ key }) => key === Number(gender))?.value ?? ''

export function checkFormats({ name, mobile, idcard }: Pick<Answers, 'name' | 'mobile' | 'idcard'>) {
  if ([...name].length > 6) refuse('姓名过长')
  if (mobile && !isMobile(mobile)) refuse('手机号格式不正确')
  if (idcard && !/^\d{17}[\dXx]$/.test(idcard)) refuse('身份证号格式不正确')
}

/** Reads and checks a request's `apply_detail`. */
export function readAnswers(activity: Activity, applyDetail: string): Answers {
  const sent: ApplyAnswer[] = JSON.parse(applyDetail || '[]')
  const answers = { ...blankAnswers }
  for (const { type, name, required } of activity.fields) {
    const { value } = sent.find(answer => answer.type === type) ?? refuse(`缺少${name}`)
    if (required && !String(value)) refuse(`${name}不能为空`)
    if (type === 'area') answers.district = Number([value].flat()[2] ?? 0)
    else if (type === 'gender') answers.gender = Number(value)
    else answers[type] = String(value)
  }
  checkFormats(answers)
  return answers
}

export function summaryOf(activity: Activity, answers: Answers): SummaryRow[] {
  const texts = {
    ...answers,
    gender: genderText(answers.gender),
    area: regionText(answers.district),
    service_id: serviceCentres.find(({ id }) => id === Number(answers.service_id))?.name ?? '',
    photo: answers.photo && '已上传',
  }
  return activity.fields
    .filter(({ type, enable }) => enable && texts[type])
    .map(({ type, name }) => ({ key: name, title: texts[type], sub_title: type === 'idcard' ? '仅用于购买保险' : '' }))
}

/** The answers as the host sends them back. */
export const answerFields = ({ district, photo, ...answers }: Answers, origin: string) => ({
  ...answers,
  idcard: answers.idcard || null,
  photo: photo ? picture(photo, origin) : null,
  ...(district ? regionIdsOf(district) : { province_id: null, city_id: null, district_id: null }),
})
