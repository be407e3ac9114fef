import type { CoordinateSystem } from '@/kit/coordinates'
import { phone } from '@/kit/native'
import { storage } from '@/kit/storage'
import { version } from '../../package.json'

declare module '@/kit/storage' {
  interface Stored {
    /** The host's notice dialog is open. */
    isStop: boolean
  }
}

/** The test environment. It is chosen on the login page and applies from the next launch. */
const test = storage.get('isDebug') === 'dev'
/** An absolute URL without a trailing slash. */
const at = (address: string | undefined) => new URL(address || '/', location.origin).href.replace(/\/$/, '')
const systemOf = (name: string | undefined): CoordinateSystem => (name === 'wgs84' ? name : 'gcj02')

/**
 * Everything that differs from one installation to the next. The values stand in `.env`. Read each by its full name:
 * a bare `import.meta.env` puts every `VITE_` value into the bundle, used or not.
 */
export const settings = {
  test,
  api: at(test ? import.meta.env.VITE_API_TEST : import.meta.env.VITE_API),
  secondApi: `${at(test ? import.meta.env.VITE_API_SECOND_TEST : import.meta.env.VITE_API_SECOND)}/api/`,
  /** The file CDN. */
  files: `${at(import.meta.env.VITE_FILES)}/`,
  /** The web site, which shared links point to. */
  web: `${at(import.meta.env.VITE_WEB)}/`,
  /** The web build of the app: a page's route after this is a link to it. */
  sharePath: `${at(import.meta.env.VITE_WEB)}/html/h5/#/`,
  /** The object store and the key pair that signs uploads. */
  store: {
    url: at(import.meta.env.VITE_STORE),
    key: import.meta.env.VITE_STORE_KEY ?? '',
    secret: import.meta.env.VITE_STORE_SECRET ?? '',
  },
  /** The text-to-speech service; empty if there is none. */
  speech: {
    token: import.meta.env.VITE_SPEECH_TOKEN ?? '',
    sound: import.meta.env.VITE_SPEECH_SOUND ?? '',
    id: import.meta.env.VITE_SPEECH_ID ?? '',
    secret: import.meta.env.VITE_SPEECH_SECRET ?? '',
  },
  /** The map's tiles; without a URL its ground stays plain. `credit` names their owner. */
  map: {
    tiles: import.meta.env.VITE_MAP_TILES ?? '',
    credit: import.meta.env.VITE_MAP_CREDIT ?? '',
    system: systemOf(import.meta.env.VITE_MAP_SYSTEM),
  },
  geocoder: { url: import.meta.env.VITE_GEOCODER ?? '', system: systemOf(import.meta.env.VITE_GEOCODER_SYSTEM) },
  im: {
    url: at(import.meta.env.VITE_IM).replace(/^http/, 'ws'),
    app: Number(import.meta.env.VITE_IM_APP),
    /** A user's chat account is this and his id. */
    chatPrefix: test ? 'usersd_' : 'users_',
  },
  /** The websocket that passes a live stream on to the host's RTMP address; empty if there is none. */
  liveRelay: import.meta.env.VITE_LIVE_RELAY ? at(import.meta.env.VITE_LIVE_RELAY).replace(/^http/, 'ws') : '',
  wechatApp: import.meta.env.VITE_WECHAT_APP ?? '',
  /** The mini program that shared cards open; `welfareProgram` is that of the welfare zone. */
  miniProgram: import.meta.env.VITE_MINI_PROGRAM ?? '',
  welfareProgram: import.meta.env.VITE_WELFARE_PROGRAM ?? '',
  /**
   * The customer service's document (docs/serviceDesk.html). Its scripts are third-party, so it needs another origin than
   * the app's, if only by its host's name: "{port}" stands for the app's port.
   */
  servicePage: at(
    import.meta.env.VITE_SERVICE_PAGE?.replace('{port}', location.port) ||
      `${at(import.meta.env.VITE_WEB)}/html/service.html`,
  ),
  /** The customer service's phone number. */
  servicePhone: import.meta.env.VITE_SERVICE_PHONE ?? '',
  /** The privacy policy URLs of the third parties in `areas/account/thirdParties.ts`, in the same order. */
  partnerPolicies: (import.meta.env.VITE_PARTNER_POLICIES ?? '').split(' '),
  /** The document that partners sign before they sell. */
  partnerDocument: import.meta.env.VITE_PARTNER_DOCUMENT ?? '',
  /** The client's name in requests. */
  platform: phone.platform === 'ios' ? 'ios_client' : 'android_client',
  build: test ? '99999999999999' : '20240408000000',
  version: phone.version || version,
  /** The footer of the about page. */
  rights: import.meta.env.VITE_RIGHTS ?? '',
  filing: import.meta.env.VITE_FILING ?? '',
}
