/** One of the user's own stickers. */
export interface OwnSticker {
  id: number
  /** The picture's address. */
  content: string
}

/** An entry of the file CDN's list of sticker packs. */
export interface StickerPack {
  name: string
  thumb: string
  face: { url: string; name: string }[]
}

declare module '@/config/request' {
  interface Api {
    'chat_emoji/index': { reply: { data: OwnSticker[] } }
    /** JSON body. `contents` is the JSON text of a list of uploaded paths. */
    'chat_emoji/add': { send: { contents: string } }
    'chat_emoji/delete': { send: { ids: number } }
    /** Copies somebody else's sticker. */
    'chat_emoji/collect': { send: { id: number } }
  }
}
