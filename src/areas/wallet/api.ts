declare module '@/config/request' {
  interface Api {
    'user_money/home': { reply: MoneyRecord }
    'user_money/withdrawMoney': { reply: { is_set_paypwd: 0 | 1 } }
    /** `money_integral`: the points balance. */
    'user_money/getUserMoneyInfo': { reply: { money_integral: number | string } }
    'user/resetpaypwd': { send: { password: string; captcha: string } }
  }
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
