import type { Numeric } from '../api'

declare module '@/config/request' {
  interface Api {
    'activity/getScanSignin': { send: { qrcode: string }; reply: { data: { name: string; mobile?: Numeric | null }[] } }
    /** `status` 1: done, 2: done before, 3: too early, 4: not one of the staff, 5: no valid code. */
    'activity/confirmSignin': { send: { qrcode: string }; reply: { status: number; status_text: string } }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    /** `q`: the scanned text. */
    'pages/report/signInfo': { query: { q: string } }
    /** The verdict's `status` and `status_text`. `own`: an earlier try on this phone got no answer. */
    'pages/report/signResult': { query: { s: Numeric; t: string; own?: 1 } }
  }
}
