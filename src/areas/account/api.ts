import type { LoginRecord } from '@/config/session'

declare module '@/config/request' {
  interface Api {
    /** 10009: the account has no password yet, send one too. 10010: the code is too old. */
    'User/registerLogin': { send: CodeLogin; reply: LoggedIn }
    /** 10012: the account must be bound first, with `third_id`. */
    'User/login': {
      send: { platform: string; registration_id: ''; mobile: string; account: string; password: string }
      reply: LoggedIn
    }
    /** Nobody is bound to this WeChat user yet: `jump` says so, and `jump_key` binds him. */
    'user/wechatLogin': {
      send: { code: string; appid: string }
      reply: Partial<LoggedIn> & { jump?: 'bind_mobile'; jump_key?: string }
    }
    'User/resetpwd': { send: VerifiedAccount & { newpassword: string } }
    /** The id under which this phone gets the user's pushes. */
    'getui/update': { send: { cid: string } }
    'user/passwordCheck': { send: { password: string }; reply: { check_passwd: string } }
    'user/changemobile': { send: NewAccount & { mobile: string } }
    'user/changeemail': { send: NewAccount & { email: string } }
    'user/unbindWechat': { send: { code: string } }
    'user/removeUser': { reply: ClosingRule[] }
    'user/postRemoveUser': { send: { reason: string; code: string } }
    'User/index': { reply: UserRecord }
    'Sms/send': { send: { mobile: string; event: CodeEvent } }
    'ems/send': { send: { email: string; event: CodeEvent } }
    /** The code belongs to the account and the event that it was sent for. */
    'Sms/check': { send: VerifiedAccount }
    'ems/check': { send: VerifiedAccount }
    'share/url': {
      send: { source_key: string | number; source: string; ext?: string }
      reply: { share_code: string; share_url: string }
    }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    'pages/login/setPhone': { query: { type?: 'resetpwd' | 'setPass' }; data: { third_id?: string; account?: string } }
    'pages/login/setPassword': { query: { type?: string }; data: CodeLogin | VerifiedAccount }
    'pages/template/set/checkPassword': { query: { type: 'mobile' | 'email' } }
    'pages/template/set/setphone': { data: { check_passwd: string } }
    'pages/template/set/setemail': { data: { check_passwd: string } }
    'pages/template/set/unbound': { data: { code: string } }
    'pages/template/set/userName': { query: { name?: string } }
    'pages/richtext/richtext': { query: { id?: string | number; title?: string; mark?: string } }
    'pages/web/rich-text': { query: { id?: string | number; title?: string; mark?: string } }
    'pages/web/xieyi': { query: { type: string } }
    'pages/web/web_rule': { query: { url: string } }
    'pages/web/web_custom': { query: { url: string } }
    'pages/web/web_title': { query: { url: string } }
  }
}

/** What a code is for. */
export type CodeEvent =
  | 'registerLogin'
  | 'resetpwd'
  | 'changemobile'
  | 'changeemail'
  | 'common'
  | 'removeUser'
  | 'resetpaypwd'

/** An account, named in both fields, with the code that was sent to it. */
export interface VerifiedAccount {
  mobile: string
  email: string
  event: CodeEvent
  captcha: string
}
export interface CodeLogin extends Partial<VerifiedAccount> {
  mobile: string
  captcha?: string
  platform?: string
  registration_id?: ''
  account?: string
  password?: string
  /** What the account shall be bound to. */
  jump_key?: string
}
interface LoggedIn {
  userinfo: LoginRecord
  third_id?: string
}
interface NewAccount {
  code: string
  /** Proves the login password. */
  check_passwd: string
  unbind_wechat: 0 | 1
}
/** What must be so before an account can be closed. */
export interface ClosingRule {
  title: string
  is_ok: boolean
  children: { title: string; is_ok: boolean }[]
}

/** Everything that the host tells about the one who asks. */
export interface UserRecord {
  user: { id: number | ''; nickname: string; mobile: string; email: string; avatar: string }
  /** Keys of menus that are hidden for him. */
  permission: { disable_rules: string[] }
  user_vip: { invitation_code: string } | null
  /** 4: a business partner. */
  level: number
  identity_text: string
  system_view: number
  user_collect_goods_count: number
  user_shop_fans_count: number
  user_footmark_count: number
  user_money: { money_balance: string }
  user_order_count: {
    no_payment_count: number
    no_shipped_count: number
    no_receiving_count: number
    no_comment_count: number
    no_refund_count: number
  }
  is_contract: 0 | 1
  contract_audit_count: number | string
  /** 0: he has no warehouse. */
  cloud_store_id: number
  is_social_group: 0 | 1
  setting: { push: 0 | 1 }
  is_bind_wechat: 0 | 1
  is_market_log_admin_user: 0 | 1
  is_company: 0 | 1
}
