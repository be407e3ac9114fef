import { checkCode, sendCode } from './codes'
import type { Handlers } from './host'
import { picture } from './people'
import { owned, yuan } from './purse'

export const account = {
  'User/index': (_, { user, origin }) => ({
    user: {
      id: user.id,
      nickname: user.nickname,
      mobile: user.mobile,
      email: user.email,
      avatar: picture(user.avatar, origin),
    },
    permission: { disable_rules: user.disabled },
    user_vip: { invitation_code: String(880000 + user.id) },
    level: user.id === 3 ? 4 : 1,
    identity_text: user.id === 3 ? '业务合伙人' : '会员',
    system_view: 3208,
    user_collect_goods_count: 26,
    user_shop_fans_count: 12,
    user_footmark_count: 148,
    user_money: { money_balance: yuan(owned(user, 'balance')) },
    user_order_count: {
      no_payment_count: 0,
      no_shipped_count: 0,
      no_receiving_count: 0,
      no_comment_count: 0,
      no_refund_count: 0,
    },
    is_contract: user.id === 3 ? 1 : 0,
    contract_audit_count: user.id === 3 ? 2 : 0,
    cloud_store_id: user.id === 3 ? 12 : 0,
    is_social_group: user.id === 3 ? 1 : 0,
    setting: { push: 1 },
    is_bind_wechat: user.wechat ? 1 : 0,
    is_market_log_admin_user: 0,
    is_company: 0,
  }),
  'Sms/send': ({ mobile, event }) => sendCode(mobile, event),
  'ems/send': ({ email, event }) => sendCode(email, event),
  'Sms/check': ({ mobile, event, captcha }) => {
    checkCode(mobile, event, captcha)
    return null
  },
  'ems/check': ({ email, event, captcha }) => {
    checkCode(email, event, captcha)
    return null
  },
  'share/url': ({ source, source_key }, { user, origin }) => {
    const share_code = `${source}-${source_key}-${user.id}`
    return { share_code, share_url: `${origin}/web/outside?code=${share_code}` }
  },
} satisfies Partial<Handlers>
