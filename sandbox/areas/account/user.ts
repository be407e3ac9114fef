import { warehouseOf } from '../agent/warehouse/stock'
import { members } from '../community/members'
import { checkCode, findKey, issueKey, spendKey } from '../../core/codes'
import type { Handlers } from '../../core/handlers'
import { isPartner } from '../earnings/sales'
import { favourites, footprints } from '../mall/saved/tables'
import { follows } from '../mall/shop/follows'
import { allOrders } from '../order/orders'
import { reviewsDue } from '../partner/contracts/signatures'
import { byAccount, closeAccount, people, picture, type Person } from '../../core/people'
import { balanceOf, yuan } from '../../core/money'
import { refuse } from '../../core/refuse'
import { keepsWorkLog } from '../form/log'
import { invitationCodeOf, isMember } from '../promotion/membership/members'
import { profileOf } from './settings'

const accountOf = (user: Person) => user.mobile || user.email

/** Changing the mobile number or e-mail address needs a password check and a code sent to the new one. */
function checkAccountChange(user: Person, account: string, event: string, code: string, check_passwd: string) {
  const key = findKey(check_passwd, 'password')
  if (key.ref !== String(user.id)) refuse('操作已失效，请返回重试')
  if (byAccount(account)) refuse('该账号已被使用')
  checkCode(account, event, code)
  spendKey(key)
}

const closingRules = (user: Person) => {
  const staff = people.filter(({ master }) => master === user.id)
  const balanceRule = (name: string, cents: number) => ({ title: `${name} ${yuan(cents)} 元`, is_ok: cents === 0 })
  return [
    {
      title: '1、注销后，账户内剩余的资产将无法找回',
      is_ok: true,
      children: [
        balanceRule('能量余额', balanceOf(user, 'balance')),
        balanceRule('能量收益', balanceOf(user, 'promotion')),
      ],
    },
    {
      title: '2、名下店铺没有在用的子账号',
      is_ok: !staff.length,
      children: staff.map(({ nickname }) => ({ title: `子账号「${nickname}」`, is_ok: false })),
    },
    { title: '3、没有履行中的业务合伙人合同', is_ok: !isPartner(user), children: [] },
  ]
}

const orderCounts = (user: Person) => {
  const orders = allOrders(user)
  const count = (status: number) => orders.filter(order => order.status === status).length
  return {
    no_payment_count: count(0),
    no_shipped_count: count(1),
    no_receiving_count: count(2),
    no_comment_count: count(3),
    no_refund_count: orders.filter(({ refund, status }) => refund && status !== 5).length,
  }
}

export const userActions = {
  'User/index': (_, { user, origin }) => ({
    user: {
      id: user.id,
      nickname: user.nickname,
      mobile: user.mobile,
      email: user.email,
      avatar: picture(user.avatar, origin),
    },
    permission: { disable_rules: user.disabled },
    user_vip: isMember(user) ? { invitation_code: invitationCodeOf(user) } : null,
    level: isPartner(user) ? 4 : 1,
    identity_text: isPartner(user) ? '业务合伙人' : isMember(user) ? '会员' : '普通用户',
    system_view: user.newcomer ? 0 : 3208,
    user_collect_goods_count: favourites.filter(row => row.user === user.id).length,
    user_shop_fans_count: follows.filter(row => row.user === user.id).length,
    user_footmark_count: footprints.filter(row => row.user === user.id).length,
    user_money: { money_balance: yuan(balanceOf(user, 'balance')) },
    user_order_count: orderCounts(user),
    is_contract: isPartner(user) ? 1 : 0,
    contract_audit_count: reviewsDue(user),
    cloud_store_id: warehouseOf(user)?.id ?? 0,
    is_social_group: members.get(user.id) ? 1 : 0,
    setting: { push: profileOf(user).push },
    is_bind_wechat: user.wechat ? 1 : 0,
    is_market_log_admin_user: keepsWorkLog(user) ? 1 : 0,
    is_company: isPartner(user) ? 1 : 0,
  }),
  'user/passwordCheck': ({ password }, { user }) => {
    if (password !== user.password) refuse('登录密码不正确')
    return { check_passwd: issueKey('password', user.id) }
  },
  'user/changemobile': ({ mobile, code, check_passwd, unbind_wechat }, { user }) => {
    checkAccountChange(user, mobile, 'changemobile', code, check_passwd)
    user.mobile = mobile
    if (unbind_wechat === '1') user.wechat = undefined
    return null
  },
  'user/changeemail': ({ email, code, check_passwd, unbind_wechat }, { user }) => {
    checkAccountChange(user, email, 'changeemail', code, check_passwd)
    user.email = email
    if (unbind_wechat === '1') user.wechat = undefined
    return null
  },
  'user/unbindWechat': ({ code }, { user }) => {
    checkCode(accountOf(user), 'common', code)
    user.wechat = undefined
    return null
  },
  'user/removeUser': (_, { user }) => closingRules(user),
  'user/postRemoveUser': ({ reason, code }, { user }) => {
    checkCode(accountOf(user), 'removeUser', code)
    if (!reason) refuse('请填写注销原因')
    if (closingRules(user).some(rule => !rule.is_ok)) refuse('请先完成注销规则中的操作')
    closeAccount(user)
    return null
  },
  'share/url': ({ source, source_key, ext }, { user, origin }) => {
    const share_code = `${source}-${source_key}-${user.id}${ext ? `-${ext}` : ''}`
    return { share_code, share_url: `${origin}/web/outside?code=${share_code}` }
  },
} satisfies Partial<Handlers>
