/*
 * Serves the community's home page, the member's profile, the notices and the community password.
 * The profile is built in one place for both `myInfo` and `home`, from the member's row, the
 * user's balance and his exchanges. The password belongs to the member's row: one handler compares
 * it and another replaces it after a mobile code.
 */
import { checkCode } from '../../../core/codes'
import type { Context, Handlers } from '../../../core/handlers'
import { balanceOf, yuan } from '../../../core/money'
import { picture } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { sum } from '../../../core/rows'
import { dateTime } from '../../../core/time'
import { banners } from '../art'
import { daysAgo, honourViews, memberTypes, nameIn, requireMember, userView } from '../members'
import { rewardsOf } from '../points/exchanges'
import { monthInfo } from '../points/statement'

const mailboxes = [
  { name: '沈知秋', job_name: '社群主理人', email: 'zhiqiu@example.com' },
  { name: '何望山', job_name: '研读班班主任', email: 'wangshan@example.com' },
  { name: '苏青', job_name: '积分与申诉', email: 'points@example.com' },
]

/**
 * The id is a string, because it is compared directly with the text from the request.
 */
const notices = [
  {
    id: '1',
    title: '关于社群积分规则调整的公告',
    // Whoever edits notices at the host may not run code in the app.
    content:
      '各位伙伴：\n\n自下月一日起，积分规则作如下调整：\n1. 组织线下活动，每场可申请 <b>50</b> 积分；\n2. 申请须附现场照片，三个工作日内审核；\n3. 已获得的积分不受影响。\n\n澄岫社群运营组<script>document.title = "ran"</script>',
  },
]

/**
 * Refuses anybody who isn't a member, so its callers needn't check. Rewards are added up in cents
 * and turned into yuan once, at the end.
 */
function profileOf(context: Context) {
  const member = requireMember(context)
  const { user, origin } = context
  return {
    user: userView(member, origin),
    sg_level: nameIn(memberTypes, member.type),
    sg_honor_levels: honourViews(member.honours, origin),
    sg_integral: balanceOf(user, 'sg_integral'),
    exchange_amount: yuan(sum(rewardsOf(user), ({ cents }) => cents)),
  }
}

export const homeActions = {
  'social_group/myInfo': (_, context) => profileOf(context),
  'social_group/home': (_, context) => {
    const profile = profileOf(context)
    // Level and honours are sent twice, under the profile's own names and under those that only
    // this answer has.
    return {
      ...profile,
      sg_banner_list: banners.map(path => picture(path, context.origin)),
      sg_voice_list: mailboxes,
      ia_level_name: profile.sg_level,
      honor_levels: profile.sg_honor_levels,
      month_info: monthInfo(context.user),
    }
  },
  'social_group/noticeShow': ({ id }, context) => {
    // Called for its refusal alone, before the notice is looked up.
    requireMember(context)
    const { title, content } = notices.find(notice => notice.id === id) ?? refuse('公告不存在')
    return { title, content, created_at: dateTime(daysAgo(3)) }
  },
  'social_group/checkPassword': ({ password }, context) =>
    password === requireMember(context).password ? null : refuse('社群密码不正确'),
  'social_group/resetPassword': ({ mobile, mobile_captcha, password, password_confirm }, context) => {
    const member = requireMember(context)
    // The first test matters for a user without a number: an empty input would otherwise equal his
    // empty one.
    if (!mobile || mobile !== context.user.mobile) refuse('只能使用本人的手机号')
    const code = checkCode(mobile, 'common', mobile_captcha)
    if (!password || password !== password_confirm) refuse('两次输入密码不一致')
    // Ends the code's validity once it has served. This comes after the passwords are compared, so
    // a typing slip doesn't use it up.
    code.until = 0
    // Changes the row that `checkPassword` reads, so the new password counts from the next
    // request.
    member.password = password
    return null
  },
} satisfies Partial<Handlers>
