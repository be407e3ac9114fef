import { request } from '@/config/request'

/** A region's name, looked up among its parent's children; empty if not found. */
export async function getAreaDatas(pid: string | number, id: string | number, level: 1 | 2 | 3) {
  const { data } = await request('cart/getAreaDatas', { pid, level }, { isReturn: 1 })
  return data?.find(region => region.id === id)?.name ?? ''
}
