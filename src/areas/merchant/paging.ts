import { watch } from 'vue'
import type { ListReply } from '@/common/data/list'
import { toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import type { CountedPage } from './api'

export type CountedReply<Row> = ListReply<Row, { pages_count?: number }>

/** Converts the rows of a page: online shops and stores name the same fields differently. */
export const mapRows = <From, To>(
  { code, msg, data }: { code: number; msg: string; data: CountedPage<From> | null },
  convert: (row: From) => To,
): CountedReply<To> => ({ code, msg, data: data && { ...data, data: (data.data ?? []).map(convert) } })

/** After a first page, says that the list is up to date if the host's `pages_count` equals its rows. */
export function announceUpToDate(list: { loaded: number; rows: unknown[]; fields?: { pages_count?: number } }) {
  const page = usePage()
  watch(
    () => list.loaded,
    loaded => {
      // A list also reloads under another page, whose own toast must stay.
      if (loaded && page.shown && list.fields?.pages_count === list.rows.length) toast('已是最新', { icon: 'success' })
    },
  )
}
