import { phone } from '@/kit/native'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface Stored {
    /** The host's notice is open. */
    isStop: boolean
  }
}

/** The test environment: chosen on the login page, in force from the next start. */
const test = storage.get('isDebug') === 'dev'
/** A full address without a slash at its end. */
const at = (address: string | undefined) => new URL(address || '/', location.origin).href.replace(/\/$/, '')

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
  /** The web site: shared links lead there. */
  web: `${at(import.meta.env.VITE_WEB)}/`,
  /** The web build of the app: a page's route after this is a link to it. */
  sharePath: `${at(import.meta.env.VITE_WEB)}/html/h5/#/`,
  /** Takes files that are signed with its key pair. */
  store: {
    url: at(import.meta.env.VITE_STORE),
    key: import.meta.env.VITE_STORE_KEY ?? '',
    secret: import.meta.env.VITE_STORE_SECRET ?? '',
  },
  /** Reads aloud; empty where there is no such service. */
  speech: {
    token: import.meta.env.VITE_SPEECH_TOKEN ?? '',
    sound: import.meta.env.VITE_SPEECH_SOUND ?? '',
    id: import.meta.env.VITE_SPEECH_ID ?? '',
    secret: import.meta.env.VITE_SPEECH_SECRET ?? '',
  },
  im: {
    url: at(import.meta.env.VITE_IM).replace(/^http/, 'ws'),
    app: Number(import.meta.env.VITE_IM_APP),
    prefix: test ? 'usersd_' : 'users_',
  },
  wechatApp: import.meta.env.VITE_WECHAT_APP ?? '',
  /** The mini program that shared cards open, and the one of the welfare zone. */
  miniProgram: import.meta.env.VITE_MINI_PROGRAM ?? '',
  welfareProgram: import.meta.env.VITE_WELFARE_PROGRAM ?? '',
  /** The customer service's script, the function that it answers to, and our number there. */
  serviceDesk: [at(import.meta.env.VITE_SERVICE), import.meta.env.VITE_SERVICE_CALL, import.meta.env.VITE_SERVICE_ID],
  /** The privacy policies of those who get data from the app, in the order of their list. */
  partnerPolicies: (import.meta.env.VITE_PARTNER_POLICIES ?? '').split(' '),
  /** What partners sign before they sell. */
  partnerDocument: import.meta.env.VITE_PARTNER_DOCUMENT ?? '',
  /** How the app names itself to the host. */
  platform: phone.platform === 'ios' ? 'ios_client' : 'android_client',
  build: test ? '99999999999999' : '20240408000000',
  version: phone.version || '2.2.60',
  /** The foot of the about page. */
  rights: import.meta.env.VITE_RIGHTS ?? '',
  filing: import.meta.env.VITE_FILING ?? '',
}
