import type { Ref } from 'vue'
import { useRecord } from '@/common/data/record'
import type { Rereadable } from '@/common/data/reread'
import { useSubmit } from '@/common/data/submit'
import { accepted, request, type Id } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { isTextOrNumber, listOf, recordWith } from '@/kit/shape'
import type { SpecValue } from '../api'
import { parseList } from '../jsonText'

export const isSpecName = recordWith({ id: isTextOrNumber, attr_name: isTextOrNumber })
export const isSpecValue = recordWith({ id: isTextOrNumber, attr_value: isTextOrNumber })

/** The host sends an id as a number in one reply and as a text in the next. */
export const hasId = (records: { id: Id }[], id: Id) => records.some(record => String(record.id) === String(id))

/** The specs that a merchant can choose from. */
export const useSpecNames = (action: 'goods/specificationsListNew' | 'goods/specificationsList') =>
  useRecord(() => request(action, {}, { isBusiness: 1, method: 'GET' }), {
    once: true,
    silent: true,
    shape: listOf(isSpecName),
  })

/** A spec's values, as the builder reads them. */
export async function readValues(attr_id: Id) {
  const reply = await request('goods/specificationsValListNew', { attr_id }, { isBusiness: 1, isReturn: 1 })
  return { ...reply, data: parseList<SpecValue>(reply.data, isSpecValue) }
}

interface NewValueOptions {
  /** The toast for an empty field. */
  whenEmpty: string
  onAdded: (value: SpecValue) => unknown
  /** The values that a new one joins. */
  reread: Rereadable
}

/** Gives a function that adds the typed `text` to a spec's values at the host and empties the field. */
export function useNewValue(text: Ref<string>, { whenEmpty, onAdded, reread }: NewValueOptions) {
  return useSubmit(
    async (attr_id: Id) => {
      const attr_value = text.value
      if (!attr_value) return toast(whenEmpty)
      const data = await accepted(request('goods/specificationsValAdd', { attr_id, attr_value }, { isBusiness: 1 }))
      // The next value may have been typed meanwhile.
      if (text.value === attr_value) text.value = ''
      onAdded({ id: data, attr_value })
    },
    { reread },
  ).submit
}
