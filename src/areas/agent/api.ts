declare module '@/config/request' {
  interface Api {
    'share_stat/home': { reply: { service_tutor: Tutor | null } }
  }
}

/** Advises a user in the business partners' zone and handles their purchases there. */
export interface Tutor {
  nickname: string
  mobile: string
}
