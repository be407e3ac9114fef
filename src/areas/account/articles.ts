declare module '@/config/request' {
  interface Api {
    /** Any one of the three fields identifies the article. */
    'article/getArticleByTitle': { send: { id?: string; title?: string; mark?: string }; reply: Article }
    'common/contactUs': { reply: Contacts }
  }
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
