import { phone } from '@/kit/native'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface Stored {
    /** The host's notice is open. */
    isStop: boolean
  }
}

const env = import.meta.env as Record<string, string | undefined>
/** The test environment: chosen on the login page, in force from the next start. */
const test = storage.get('isDebug') === 'dev'
/** A full address without a slash at its end. */
const at = (name: string) => new URL(env[name] || '/', location.origin).href.replace(/\/$/, '')
const hosted = (name: string) => at(test ? `${name}_TEST` : name)

/** Everything that differs from one installation to the next. The values stand in `.env`. */
export const settings = {
  test,
  api: hosted('VITE_API'),
  secondApi: `${hosted('VITE_API_SECOND')}/api/`,
  /** The file CDN. */
  files: `${at('VITE_FILES')}/`,
  /** The web site: shared links lead there. */
  web: `${at('VITE_WEB')}/`,
  /** Takes files that are signed with its key pair. */
  store: { url: at('VITE_STORE'), key: env.VITE_STORE_KEY ?? '', secret: env.VITE_STORE_SECRET ?? '' },
  /** Reads aloud; empty where there is no such service. */
  speech: {
    token: env.VITE_SPEECH_TOKEN ?? '',
    sound: env.VITE_SPEECH_SOUND ?? '',
    id: env.VITE_SPEECH_ID ?? '',
    secret: env.VITE_SPEECH_SECRET ?? '',
  },
  im: { url: at('VITE_IM').replace(/^http/, 'ws'), app: Number(env.VITE_IM_APP), prefix: test ? 'usersd_' : 'users_' },
  wechatApp: env.VITE_WECHAT_APP ?? '',
  /** The mini program that shared cards open, and the one of the welfare zone. */
  miniProgram: env.VITE_MINI_PROGRAM ?? '',
  welfareProgram: env.VITE_WELFARE_PROGRAM ?? '',
  /** The customer service's script, the function that it answers to, and our number there. */
  serviceDesk: [at('VITE_SERVICE'), env.VITE_SERVICE_CALL, env.VITE_SERVICE_ID],
  /** The privacy policies of those who get data from the app, in the order of their list. */
  partnerPolicies: (env.VITE_PARTNER_POLICIES ?? '').split(' '),
  /** What partners sign before they sell. */
  partnerDocument: env.VITE_PARTNER_DOCUMENT ?? '',
  /** How the app names itself to the host. */
  platform: phone.platform === 'ios' ? 'ios_client' : 'android_client',
  build: test ? '99999999999999' : '20240408000000',
  version: phone.version || '2.2.60',
  /** The foot of the about page. */
  rights: env.VITE_RIGHTS ?? '',
  filing: env.VITE_FILING ?? '',
}
