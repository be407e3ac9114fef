import type { Fact } from '@/common/api'
import type { RechargeFields } from '@/common/money/recharge'
import type { BankAccount, WithdrawalRow } from '@/common/money/withdrawal'
import type { PeriodFields } from '@/common/period'
import type { Id, PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'user_money/home': { reply: MoneyRecord }
    'user_money/withdrawMoney': { reply: { is_set_paypwd: 0 | 1 } }
    /** `money_integral`: the points balance. */
    'user_money/getUserMoneyInfo': { reply: { money_integral: number | string } }
    'user/resetpaypwd': { send: { password: string; captcha: string } }

    /** `cate_id` 0: every category. */
    'user_money/balanceLog': { send: PeriodFields & { page: number; cate_id: Id }; reply: PageOf<LogRow> & LogTotals }
    'user_money/promotionLog': {
      send: PeriodFields & { page: number; keyword: string }
      reply: PageOf<LogRow> & LogTotals
    }
    /** Income that waits for the buyer's receipt. */
    'user_money/promotionFreezeLog': { send: { page: number }; reply: PageOf<LogRow> }
    'user_money/balanceShow': { send: { id?: Id }; reply: LogEntry }
    'user_money/promotionShow': { send: { id?: Id }; reply: LogEntry }
    'user_money/promotionFreezeShow': { send: { id?: Id }; reply: LogEntry }

    /** The reply is the provider's order string. */
    'user_money/recharge': { send: RechargeFields; reply: string }
    /** `keyword`: a company's name; empty asks for the last request's account. */
    'withdraw/getHistoryInfo': { send: { keyword: string }; reply: BankAccount | null }
    'withdraw/submit': { send: BankAccount & { amount: string; source?: string } }
    'withdraw/logIndex': { send: { page: number; source?: string }; reply: PageOf<WithdrawalRow> }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/template/wallet/balanceDetail': { query: { id: Id } }
    'pages/template/wallet/incomeDetail': { query: { id: Id } }
    'pages/template/wallet/enableIncomeDetail': { query: { id: Id } }
    /** `num`: the available amount. */
    'pages/template/wallet/cashApply': { query: { num: Id; source: 'balance' | 'promotion' } }
    'pages/template/wallet/cashlog': { query: { source?: string } }
    /** `num`: the amount to fill in. `oid`: the order that waits for the money, whose page follows; empty for several. */
    'pages/template/wallet/invest': { query: { num?: string; oid?: Id } }
  }
}

export interface LogRow {
  id: Id
  icon?: string
  intro: string
  created_at: string
  /** With its sign. */
  value: string
}

/** What was spent and what came in under the log's filters. */
export interface LogTotals {
  expend_amount: string
  income_amount: string
}

export interface LogEntry {
  icon: string
  intro: string
  value: string
  base_arr: Fact[]
  /** Absent or empty for an entry without an order. */
  order_info?: {
    goods?: {
      goods_id: Id
      goods_image: string
      goods_name: string
      sku_name: string
      goods_price: string
      goods_count: number
    }
    details?: Fact[]
  } | null
  more_arr: Fact[]
}

/** Amounts are strings in yuan. */
export interface MoneyRecord {
  /** The energy balance, 能量余额. */
  balance: string
  /** The energy income, 能量收益. */
  promotion: string
  promotion_freeze_income_amount: string
  promotion_today_income_amount: string
  promotion_month_income_amount: string
  total_income_amount: string
  today_income_amount: string
  month_income_amount: string
  /** Coins, spent on live gifts. */
  cheng_coin: string
  balance_cate_list: { key: number | string; value: string }[]
}
