declare module '@/config/request' {
  interface Api {
    'User/index': { reply: UserRecord }
    'Sms/send': { send: { mobile: string; event: CodeEvent } }
    'ems/send': { send: { email: string; event: CodeEvent } }
    /** The code belongs to the account and the event that it was sent for. */
    'Sms/check': { send: { mobile: string; event: CodeEvent; captcha: string; email?: string } }
    'ems/check': { send: { email: string; event: CodeEvent; captcha: string; mobile?: string } }
    'share/url': {
      send: { source_key: string | number; source: string; ext?: string }
      reply: { share_code: string; share_url: string }
    }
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
