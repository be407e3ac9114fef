import { useRecord } from '@/common/data/record'
import { request, type Id } from '@/config/request'
import { isText, recordWith } from '@/kit/shape'
import type { Application, ApplicationRow, ApplicationState, AsSent, ListQuery } from './api'

const numbersOf = ({ status, pay_status, goods_count }: AsSent<ApplicationState>): ApplicationState => ({
  status: Number(status),
  pay_status: Number(pay_status),
  goods_count: Number(goods_count),
})

/** A page of the user's own applications. */
export async function askApplications(query: ListQuery) {
  const { code, msg, data } = await request('goods_shengou/shengouIndex', query)
  const rows = (data?.data ?? []).map((row): ApplicationRow => ({ ...row, ...numbersOf(row) }))
  return { code, msg, data: { ...data, data: rows } }
}

/** One application. The caller starts the first load. */
export const useApplication = (id: Id) =>
  useRecord<Application>(
    async () => {
      const reply = await request('goods_shengou/shengouShow', { id })
      return { ...reply, data: reply.data && { ...reply.data, ...numbersOf(reply.data) } }
    },
    { immediate: false, shape: recordWith({ shop_name: isText }) },
  )
