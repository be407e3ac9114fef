declare module '@/config/request' {
  interface Api {
    /** The advertising pictures for one slot of the app. */
    'Adszone/getAdsByMark': { send: { mark: string }; reply: { data: AdPicture[] } }
  }
}

export interface AdPicture {
  imageurl: string
}
