// What the start and the shared services say to the host.

declare module '@/config/request' {
  interface Api {
    'user/systemViewUpdate': {}
    'index/config': { reply: HostConfig }
    'im/home': { reply: { account: string; user_sig: string; qrcode: string } }
    'im/genAccount': { send: { user_ids: (string | number)[] }; reply: { user_id: string; account: string }[] }
    'im/parseAccount': { send: { accounts: string[] }; reply: { user_id: string; account: string }[] }
    'common/qrcodeParse': {
      send: { qrcode: string }
      reply: { source: string; params: Record<string, string | number | undefined> }
    }
    /** A PNG picture of the QR code, as Base64. */
    'common/qrcode': { send: { content: string; encode: 'base64' }; reply: string }
    'share/bind': { send: { share_code: string }; reply: { share_code_data: BoundShare } }
    /** For each picture, in the order of the request, a key and its path on the file CDN. */
    'ali_yun_img_upload/upload': { reply: Record<string, string> | null }
  }
}

/** The configuration that the host sends at launch. */
export interface HostConfig {
  /** The URL of the channel's websocket. */
  ws_content: string
  /** "gray": the home tab is shown in grey. */
  theme: string
  /** The splash picture shown on the home tab after launch. */
  start_ad_image: string | null
}

export interface BoundShare {
  code: string | number
  /** What was shared, and its id. */
  source: string
  source_key: string | number
  /** Further details, as JSON. */
  ext: string | null
}

/** A line of title and value, under either of the host's two spellings. */
export type Fact = { title: string; value: string | number } | { name: string; val: string | number }
