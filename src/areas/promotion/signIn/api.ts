import type { Figure } from '../api'

declare module '@/config/request' {
  interface Api {
    'user_sign_in/signInData': { reply: SignInRecord }
    'user_sign_in/postUserSignIn': { reply: { successive_day: number } }
  }
}

export interface SignInRecord {
  successive_day: number
  /** True while the user has NOT signed in today. */
  is_sign_in: boolean
  /** In the order of the days: a list, or keyed by day. */
  sign_in_award: SignInAward[] | Record<string, SignInAward>
}
export interface SignInAward {
  money: Figure
  money_type_text: string
}
