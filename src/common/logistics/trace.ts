import { request } from '@/config/request'
import { useRecord } from '../data/record'
import type { Trace } from './api'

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
