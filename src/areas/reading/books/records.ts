import { useRecord } from '@/common/data/record'
import { request, type Id } from '@/config/request'
import { openPage } from '@/kit/pages'
import { isText, recordWith } from '@/kit/shape'
import type { ListedBook } from './api'

export type BookInfo = ReturnType<typeof useBookInfo>

export const useBookInfo = (id: Id) =>
  useRecord(() => request('book/detail', { id }), { duringSlide: true, shape: recordWith({ name: isText }) })

/** The user's counters and year card. The first `load()` reads them. */
export const useReadingSummary = () =>
  useRecord(() => request('book/home'), { immediate: false, shape: recordWith({ year_card: recordWith() }) })

/** Opens the reader on the chapter that the user read last, or on the cover. */
export const openBook = ({ id, name, thumb, read_section_id }: ListedBook) =>
  openPage('pages/book/read', { id, cid: Number(read_section_id) === 0 ? '' : read_section_id }, { name, thumb })
