declare module '@/config/request' {
  interface Api {
    /** Found by any of the three. */
    'article/getArticleByTitle': { send: { id?: string; title?: string; mark?: string }; reply: Article }
    'common/contactUs': { reply: Contacts }
  }
}

/** A text that the host keeps: an agreement, a notice, a set of rules. */
export interface Article {
  title: string
  /** HTML. */
  content: string
}

export interface Contacts {
  contact_us_list: { icon: string; name: string; sub_name: string; value: string }[]
  contact_us_service: { icon: string; tel: string; work_time: string }
}
