import type { Id } from '@/config/request'
import type { Numeric } from '../api'

/** `lost` 1: the payment got no answer, so nothing may call it a success before the host confirms it. */
export type ResultQuery = { lost?: 1 }

declare module '@/kit/pages' {
  interface PageInputs {
    /**
     * `source` "report": a sign-up, "buy": seats, "fill1" and "fill2": a seat was filled in from the list or from a
     * WeChat card. `formId`: the custom form to fill in next; 0: none.
     */
    'pages/report/success': { query: ResultQuery & { name: string; id: Id; source: string; formId: Numeric } }
    'pages/train/success': { query: ResultQuery & { name: string; id: Id } }
    'pages/college/success': { query: ResultQuery }
  }
}
declare module '@/kit/storage' {
  interface Stored {
    /** Like `meetPayState`, but no message confirms a class: its pay page stores the 1. */
    collegePayState: 0 | 1
    /** After the confirmation of the last sign-up that was sent. */
    hasOpenedCustomForm: boolean
  }
}
