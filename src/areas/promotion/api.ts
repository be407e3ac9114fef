declare module '@/config/request' {
  interface Api {
    /** The advertising pictures for one slot of the app. */
    'Adszone/getAdsByMark': { send: { mark: string }; reply: { data: AdPicture[] } }
  }
}

/** An amount or a count, as a number or as a text. */
export type Figure = string | number

export interface AdPicture {
  imageurl: string
}
