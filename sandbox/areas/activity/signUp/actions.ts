import { isCount } from '../../../core/fields'
import type { Handlers } from '../../../core/handlers'
import { picture } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { regionText } from '../../../core/regions'
import { earlierOutingSignUp } from '../../spread/search'
import { findActivity, serviceCentres } from '../activities'
import { findCamp } from '../camps'
import { campSignUps, signUps } from '../signUps'
import { answerFields, checkFormats, genders, genderText, readAnswers, summaryOf } from './answers'
import { isRepeat, type Order } from './orders'
import { payOrder, priceOrder } from './payments'

const travelChoices = [
  { key: 1, value: '可以' },
  { key: 0, value: '不可以' },
]

export const signUpActions = {
  'activity/serviceOptionIndex': () => ({ data: serviceCentres }),
  // It hands out ID numbers, so it searches the caller's own sign-ups only.
  'activity/signSearch': ({ keyword, type }, { user, origin }) => {
    if (!keyword) return null
    if (type === '1') return earlierOutingSignUp(user, keyword)
    if (type === '2') {
      const found = campSignUps.all.findLast(row => row.user === user.id && row.answers.name === keyword)?.answers
      return found ? { ...found, photo: picture(String(found.photo), origin) } : ''
    }
    const found = signUps.all.findLast(
      row => row.user === user.id && [row.answers?.name, row.answers?.mobile].includes(keyword),
    )?.answers
    return found ? answerFields(found, origin) : null
  },
  'activity/genPay': ({ activity_id, apply_detail, coupon_user_id }, context) => {
    const activity = findActivity(activity_id)
    const answers = readAnswers(activity, apply_detail)
    const order: Order = { kind: 'signUp', id: activity.id, answers }
    return {
      ...priceOrder(context, order, coupon_user_id),
      confirm_info: summaryOf(activity, answers),
      again_sign: isRepeat(context.user, order) ? 1 : 0,
    }
  },
  'activity/genPaySubs': ({ activity_id, count }, context) => {
    const { id, maxSeats } = findActivity(activity_id)
    if (!isCount(count) || Number(count) > maxSeats) refuse('购买数量有误')
    return priceOrder(context, { kind: 'seats', id, count: Number(count) })
  },
  'activity/pay': payOrder('signUp'),
  'activity/paySubs': payOrder('seats'),

  'activity_tc/signConfig': () => ({ gender_list: genders, on_business_list: travelChoices }),
  'activity_tc/genPay': ({ activity_id, coupon_user_id, ...answers }, context) => {
    const { id } = findCamp(activity_id)
    const { name, mobile, idcard, meet_name, district_id, photo, gender } = answers
    if (![name, mobile, idcard, meet_name, district_id, photo].every(Boolean)) refuse('请完善报名信息')
    checkFormats(answers)
    const area_name = regionText(Number(district_id))
    return {
      ...priceOrder(context, { kind: 'camp', id, answers }, coupon_user_id),
      confirm_info: { name, gender: genderText(gender), mobile, idcard, meet_name, area_name },
    }
  },
  'activity_tc/pay': payOrder('camp'),
} satisfies Partial<Handlers>
