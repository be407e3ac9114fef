import type { CurrentOptions } from '@/common/data/current'
import { useRecord } from '@/common/data/record'
import { request, type Id } from '@/config/request'
import { openPage } from '@/kit/pages'
import { isText, recordWith } from '@/kit/shape'
import type { ListedBook } from './api'

export type BookInfo = ReturnType<typeof useBookInfo>

export const useBookInfo = (id: Id, options?: CurrentOptions) =>
  useRecord(() => request('book/detail', { id }), {
    ...options,
    duringSlide: true,
    shape: recordWith({ name: isText }),
  })

/** The user's counters and year card. */
export const useReadingSummary = () =>
  useRecord(() => request('book/home'), { shape: recordWith({ year_card: recordWith() }) })

/** Opens the reader on the chapter that the user read last, or on the cover. */
export const openBook = ({ id, name, thumb, read_section_id }: ListedBook) =>
  openPage('pages/book/read', { id, cid: Number(read_section_id) === 0 ? '' : read_section_id }, { name, thumb })
