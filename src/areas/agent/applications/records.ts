import type { CurrentOptions } from '@/common/data/current'
import { useRecord } from '@/common/data/record'
import { request, type Id } from '@/config/request'
import { isText, recordWith } from '@/kit/shape'

export const useApplication = (id: Id, options?: CurrentOptions) =>
  useRecord(() => request('goods_shengou/shengouShow', { id }), {
    ...options,
    shape: recordWith({ shop_name: isText }),
  })
