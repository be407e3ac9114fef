declare module '@/config/request' {
  interface Api {
    /** The pictures that the host shows at one place of the app. */
    'Adszone/getAdsByMark': { send: { mark: string }; reply: { data: AdPicture[] } }
  }
}

export interface AdPicture {
  imageurl: string
}
