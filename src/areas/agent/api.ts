declare module '@/config/request' {
  interface Api {
    'share_stat/home': { reply: { service_tutor: Tutor | null } }
  }
}

/** Helps a user in the business partners' zone, and sells to him there. */
export interface Tutor {
  nickname: string
  mobile: string
}
