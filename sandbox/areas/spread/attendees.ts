/*
 * Answers the requests about one activity: its detail, signing up, the lists of those who signed
 * up, and the leader's evaluation of them. The handlers find the activity or sign-up first and
 * refuse what the user may not do, then shape the answer. Presence isn't read from the row
 * directly but through presenceOf and isValid, which take the clock into account. evaluationStore
 * writes to the same two fields that scanning a code sets.
 */
import { isMobile } from '../../core/fields'
import { pageOf, type Handlers } from '../../core/handlers'
import { refuse } from '../../core/refuse'
import { regionPath } from '../../core/regions'
import { dateTime } from '../../core/time'
import { regionIdsOf } from '../activity/offers'
import { showGallery } from '../form/gallery'
import { codeOf, isCodeOpen } from './checkIn'
import {
  findOuting,
  isValid,
  outingSignUps,
  ownOuting,
  presenceOf,
  presenceWords,
  signUpOf,
  signUpsFor,
  statusOf,
  type Presence,
} from './outings'

const notice = [
  '1、请在活动开始前到达集合点，<b>扫组长的签到码</b>签到；',
  '2、活动途中离开团队，请提前和负责人说明情况；',
  '3、请在活动结束后进行签退；',
].join('\n')

const findSignUp = (id: string) => outingSignUps.get(id) ?? refuse('报名记录不存在')
/**
 * The position of a word becomes its key, so the lists in presenceWords have to stay in the order
 * of the Presence values.
 */
const stateList = (words: string[]) => words.map((value, key) => ({ key, value }))
/**
 * Accepts a single digit from 0 to 3; an empty text, 4 or 01 is refused, which is what makes the
 * cast hold.
 */
const readPresence = (text: string) => (/^[0-3]$/.test(text) ? (Number(text) as Presence) : refuse('签到状态不正确'))

/** An activity's detail, its sign-ups and their evaluations. */
export const attendeeActions = {
  'activity_region/show': ({ id }, { visitor, origin }) => {
    const outing = findOuting(id)
    const [province_name, city_name, district_name] = regionPath(outing.district)
    // Each entry is true, false or undefined. The undecided ones count in the total alone, so
    // valid and invalid may add up to less than sign_count. The seeded activity 5 has eight
    // sign-ups: six valid, two invalid.
    const validities = signUpsFor(outing).map(isValid)
    // The two codes and their windows are added for the owner alone. For others the condition is
    // false, and spreading false adds no field.
    return {
      name: outing.name,
      leader_name: outing.leaderName,
      leader_tel: outing.leaderPhone,
      start_at: dateTime(outing.startsAt),
      end_at: dateTime(outing.endsAt),
      ...regionIdsOf(outing.district),
      province_name,
      city_name,
      district_name,
      address: outing.address,
      latitude: String(outing.latitude),
      longitude: String(outing.longitude),
      notice,
      status: statusOf(outing),
      is_sign: signUpOf(outing, visitor) ? 1 : 0,
      ...showGallery(outing, origin),
      sign_count: validities.length,
      sign_valid_count: validities.filter(validity => validity === true).length,
      sign_invalid_count: validities.filter(validity => validity === false).length,
      ...(outing.owner === visitor?.id && {
        signin_qrcode: codeOf('act_r_si', outing),
        signout_qrcode: codeOf('act_r_so', outing),
        is_show_signin: Number(isCodeOpen('act_r_si', outing)),
        is_show_signout: Number(isCodeOpen('act_r_so', outing)),
      }),
    }
  },
  'activity_region/signStore': ({ id, name = '', mobile }, { user }) => {
    const outing = findOuting(id)
    // Keeps one sign-up per person and activity, which signUpOf relies on when it takes the first
    // match.
    if (signUpOf(outing, user)) refuse('您已报名该活动')
    // Signing up ends with the start: status 1 is refused as well as 2.
    if (statusOf(outing) > 0) refuse('报名已结束')
    if (!name.trim()) refuse('姓名不能为空')
    if (!isMobile(mobile)) refuse('联系电话格式不正确')
    // Both states begin at 3, still to come, until a scan or the leader changes them.
    outingSignUps.add({ outing: outing.id, user: user.id, name, mobile, checkIn: 3, checkOut: 3 })
    return null
  },
  'activity_region/signUserIndex': ({ id, page }, { user }) => {
    const outing = findOuting(id)
    // The list is for those who have signed up themselves; it leaves out the mobile numbers that
    // userIndex gives the leader.
    if (!signUpOf(outing, user)) refuse('您还没有报名该活动')
    const rows = signUpsFor(outing).map(row => ({
      id: row.id,
      name: row.name,
      job_name: row.evaluation?.job_name ?? '',
      is_self: Number(row.user === user.id),
    }))
    return pageOf(rows, page)
  },
  'activity_region/userIndex': ({ id, page }, { user }) => {
    // is_valid is 0 both for an invalid sign-up and for one not yet decided; is_show_valid tells
    // the two apart, being 0 while isValid gives undefined.
    const rows = signUpsFor(ownOuting(id, user)).map(row => ({
      id: row.id,
      name: row.name,
      job_name: row.evaluation?.job_name ?? '',
      mobile: row.mobile,
      signin_status_text: presenceWords.checkIn[presenceOf(row).checkIn]!,
      signout_status_text: presenceWords.checkOut[presenceOf(row).checkOut]!,
      is_show_valid: Number(isValid(row) !== undefined),
      is_valid: Number(isValid(row) === true),
    }))
    return pageOf(rows, page)
  },
  'activity_region/evaluationConfig': () => ({
    signin_status_list: stateList(presenceWords.checkIn),
    signout_status_list: stateList(presenceWords.checkOut),
  }),
  'activity_region/evaluationShow': ({ id, type }, { user }) => {
    const signUp = findSignUp(id)
    // Type 1 asks as the leader and needs ownership of the activity. With another type, the user
    // has to be the one who signed up.
    if (type === '1') ownOuting(signUp.outing, user)
    else if (signUp.user !== user.id) refuse('只能查看自己的评估')
    const { checkIn, checkOut } = presenceOf(signUp)
    // Before an evaluation is stored, the spread adds nothing and the answer holds just the two
    // states.
    return { signin_status: checkIn, signout_status: checkOut, ...signUp.evaluation }
  },
  'activity_region/evaluationStore': ({ id, signin_status, signout_status, ...evaluation }, { user }) => {
    const signUp = findSignUp(id)
    ownOuting(signUp.outing, user)
    // A missing count becomes NaN, which fails the comparison, so it is refused like a negative
    // one.
    if (![evaluation.goal_count, evaluation.finish_count].every(count => Number(count) >= 0)) refuse('数量不正确')
    // Both states are read before assign runs, so a wrong second one leaves the sign-up untouched.
    // The evaluation replaces the former one as a whole.
    Object.assign(signUp, { checkIn: readPresence(signin_status), checkOut: readPresence(signout_status), evaluation })
    return null
  },
} satisfies Partial<Handlers>
