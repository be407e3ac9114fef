import type { RechargeFields } from '@/common/money/recharge'
import type { BankAccount, WithdrawalRow } from '@/common/money/withdrawal'
import type { PageOf } from '@/config/request'
import type { ShopId } from '../api'

type OfShop = { shop_id: ShopId }

declare module '@/config/request' {
  interface BusinessApi {
    'shop_wallet/shopBalance': { send: OfShop; reply: ShopWallet }
    'shop_wallet/record': { send: OfShop & { page: number }; reply: PageOf<ShopLogRow> }
    /** The reply is the provider's order string. */
    'shop_wallet/recharge': { send: OfShop & RechargeFields; reply: string }
    /** `keyword`: a company's name; empty asks for the last request's account. */
    'withdraw/getHistoryInfo': { send: OfShop & { keyword: string }; reply: BankAccount | null }
    'withdraw/submit': { send: OfShop & BankAccount & { amount: string } }
    'withdraw/logIndex': { send: OfShop & { page: number }; reply: PageOf<WithdrawalRow> }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    /** `num`: the withdrawable balance. */
    'pages/business/wallet/cashApply': { query: { num?: string } }
    /** `num`: the amount to fill in. */
    'pages/business/wallet/invest': { query: { num?: string } }
  }
}

/** In yuan. */
export interface ShopWallet {
  /** What can be withdrawn. */
  sfm_money_balance?: string
  /** Sales that their buyers haven't received yet. */
  sfm_money_freeze_money?: string
  sfm_money_all?: string
}

export interface ShopLogRow {
  sml_memo: string
  sml_create_time: string
  sml_money: string
  /** 4: income. */
  sml_event: number
}
