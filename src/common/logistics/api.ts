declare module '@/config/request' {
  interface Api {
    /** Empty while the courier has nothing on record. */
    'common/expressQuery': { send: { express_no: string; phone?: string }; reply: Trace | null | '' }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    /** `ogid` is the tracking number, `tel` the phone number that the courier asks for. */
    'pages/order/logistics_details': { query: { ogid: string; tel?: string } }
  }
}

export interface Station {
  /** What happened there. */
  status: string
  time: string
}
export interface Trace {
  number: string
  expName: string
  /** The latest first. */
  list: Station[]
}
