import { useRecord } from '@/common/data/record'
import { request, type Id } from '@/config/request'
import { isText, recordWith } from '@/kit/shape'

/** One application. The caller starts the first load. */
export const useApplication = (id: Id) =>
  useRecord(() => request('goods_shengou/shengouShow', { id }), {
    immediate: false,
    shape: recordWith({ shop_name: isText }),
  })
