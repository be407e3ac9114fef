declare module '@/config/request' {
  interface Api {
    'Sms/send': { send: { mobile: string; event: CodeEvent } }
    'ems/send': { send: { email: string; event: CodeEvent } }
    /** A code is valid only for the account and event it was sent for. */
    'Sms/check': { send: Omit<VerifiedAccount, 'email'> & { email?: string } }
    'ems/check': { send: VerifiedAccount }
  }
}

/** The purpose of a verification code. */
export type CodeEvent =
  | 'registerLogin'
  | 'resetpwd'
  | 'changemobile'
  | 'changeemail'
  | 'common'
  | 'removeUser'
  | 'resetpaypwd'

/** An account, sent in both `mobile` and `email`, with its verification code. */
export interface VerifiedAccount {
  mobile: string
  email: string
  event: CodeEvent
  captcha: string
}
