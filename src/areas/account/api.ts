import type { VerifiedAccount } from '@/common/account/api'
import type { LoginRecord } from '@/config/session'
import type { UpdatePackage } from '@/common/app/update'
import type { PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    /** 10009: the account has no password yet, so one must be sent too. 10010: the code has expired. */
    'User/registerLogin': { send: CodeLogin; reply: LoggedIn }
    /** 10012: the account must be bound first, using `third_id`. */
    'User/login': {
      send: { platform: string; registration_id: ''; mobile: string; account: string; password: string }
      reply: LoggedIn
    }
    /** If no account is bound to this WeChat user, `jump` is set and `jump_key` is the key for binding one. */
    'user/wechatLogin': {
      send: { code: string; appid: string }
      reply: Partial<LoggedIn> & { jump?: 'bind_mobile'; jump_key?: string }
    }
    'User/resetpwd': { send: VerifiedAccount & { newpassword: string } }
    /** Registers the phone's push id for the user. */
    'getui/update': { send: { cid: string } }
    'user/passwordCheck': { send: { password: string }; reply: { check_passwd: string } }
    'user/changemobile': { send: NewAccount & { mobile: string } }
    'user/changeemail': { send: NewAccount & { email: string } }
    'user/unbindWechat': { send: { code: string } }
    'user/removeUser': { reply: ClosingRule[] }
    'user/postRemoveUser': { send: { reason: string; code: string } }
    'User/index': { reply: UserRecord }
    'share/url': {
      send: { source_key: string | number; source: string; ext?: string }
      reply: { share_code: string; share_url: string }
    }
    'ticket/use': { send: { id: string } }
    /** `uk` is the voucher's key. */
    'partner_apply/qrcodeVerify': { send: { uk: string } }
    /** Any one of the three fields identifies the article. */
    'article/getArticleByTitle': { send: { id?: string; title?: string; mark?: string }; reply: Article }
    'common/contactUs': { reply: Contacts }
    'User/getUserInfo': { reply: Profile }
    'User/profile': { send: ProfileChange }
    'user/logout': {}
    /** Stops pushes to this phone. */
    'getui/unbind': { send: { cid: string } }
    'user/settingUpdate': { send: { push: 0 | 1 } }
    /** `type` 1: articles for the "about" page. */
    'article/getArticleList': {
      send: { type: 1; page_size: number; page: number }
      reply: PageOf<{ id: number; title: string; mark?: string }>
    }
    /** `version` is sent without its dots. */
    'Version/getVersion': {
      send: { version: string; app_type: 1; platform: string }
      reply: { is_update: boolean; update_package: UpdatePackage | null }
    }
    'user/collectList': { reply: CollectedSection[] }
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
    /** Any `back` shows a back arrow. `gallery` names a sample of `src/gallery`. */
    'pages/default-page/default': { query: { back?: string; gallery?: string } }
    /** A scanned voucher and its kind. */
    'pages/default-page/blank': { query: { id: string | number; source: string } }
  }
}

export interface CodeLogin extends Partial<VerifiedAccount> {
  mobile: string
  captcha?: string
  platform?: string
  registration_id?: ''
  account?: string
  password?: string
  /** Identifies the WeChat user or legacy account to bind. */
  jump_key?: string
}
interface LoggedIn {
  userinfo: LoginRecord
  third_id?: string
}
interface NewAccount {
  code: string
  /** The key from `user/passwordCheck`. */
  check_passwd: string
  unbind_wechat: 0 | 1
}
/** A condition for closing the account. */
export interface ClosingRule {
  title: string
  is_ok: boolean
  children: { title: string; is_ok: boolean }[]
}

/** The logged-in user's full record. */
export interface UserRecord {
  user: { id: number | ''; nickname: string; mobile: string; email: string; avatar: string }
  /** Keys of the menu entries hidden from this user. */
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
  contract_audit_count: number
  /** 0: no warehouse. */
  cloud_store_id: number
  is_social_group: 0 | 1
  setting: { push: 0 | 1 }
  is_bind_wechat: 0 | 1
  is_market_log_admin_user: 0 | 1
  /** 1: has signed a service company. */
  is_company: number
}

/** An agreement, a notice or a set of rules. */
export interface Article {
  title: string
  /** HTML. */
  content: string
}

export interface Contacts {
  contact_us_list: { icon: string; name: string; sub_name: string; value: string }[]
  contact_us_service: { icon: string; tel: string; work_time: string }
}

export interface Profile {
  /** `gender`: 1 is male. `birthday`: empty until set. */
  user: { avatar: string; nickname: string; gender: number; birthday: string }
  /** Province, city and district. Empty until chosen, which is possible only once. */
  user_final_address: string
}

export type ProfileChange =
  | { nickname: string }
  | { gender: 0 | 1 }
  | { birthday: string }
  | { img_key: string; avatar: string }

/** One kind of personal data: its purpose, when it is collected, how much, and the data itself. */
export interface CollectedSection {
  title: string
  content: CollectedRow[]
}

export interface CollectedRow {
  title: string
  value: string
  /** The page that a tap on the value opens. */
  jump_key: '' | 'user_order_list' | 'user_address' | 'location'
}
