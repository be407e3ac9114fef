import { toValue, type MaybeRefOrGetter } from 'vue'
import { useRecord } from '@/common/data/record'
import { request, type Id } from '@/config/request'
import { isTextOrNumber, recordWith } from '@/kit/shape'

const shape = recordWith({ id: isTextOrNumber })

export const useApplication = (id: MaybeRefOrGetter<Id>, { immediate = true } = {}) =>
  useRecord(() => request('partner_apply/detail', { id: toValue(id) }), { immediate, shape })
