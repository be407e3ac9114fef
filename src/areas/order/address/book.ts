import { usePagedList } from '@/common/data/list'
import { request } from '@/config/request'

/** The user's addresses, reloaded each time the page is shown. */
export const useAddressBook = () =>
  usePagedList(async () => {
    const { data, ...reply } = await request('user_address/index', {}, { method: 'GET' })
    return { ...reply, data: data?.list ?? [] }
  })
