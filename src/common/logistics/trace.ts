import { request } from '@/config/request'
import { useRecord } from '../data/record'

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

/** A parcel's way as its courier tells it. An empty answer keeps what is known; without a number nothing is asked. */
export function useTrace(express_no = '', phone = '') {
  let known: Trace = { number: '', expName: '', list: [] }
  return useRecord(async () => {
    if (!express_no) return { code: 200, msg: '', data: known }
    const { code, msg, data } = await request('common/expressQuery', { express_no, phone }, { isReturn: 1 })
    if (code === 200 && data) known = { ...data, list: data.list ?? [] }
    return { code, msg, data: known }
  })
}
