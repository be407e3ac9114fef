/*
 * Shows a partner camp's ranking by flattening its groups into lines and cutting those into pages
 * on the device. Page 1 asks the host and stores all lines in the list's fields; later pages are
 * cut from there without a request. A new keyword or status therefore takes effect only through
 * page 1.
 */
import { useFilter } from '@/common/data/filter'
import { request } from '@/config/request'
import type { CampGroup, CampMember, Numeric } from '../api'
import { useRanking } from './ranking'

/** A group's head, or one of its members. */
type CampLine = { group: CampGroup } | { member: CampMember }
interface Camp {
  count: Numeric
  lines: CampLine[]
}

/**
 * A group with 3 members gives 4 lines, its head first; a group without a `user_list` gives only
 * its head.
 */
const linesOf = (group: CampGroup): CampLine[] => [{ group }, ...(group.user_list ?? []).map(member => ({ member }))]

const linesPerPage = 25
/**
 * Pages count from 1. With 60 lines, page 3 takes those from index 50, which are 10, and
 * `last_page` is 3.
 */
function pageOfCamp({ count, lines }: Camp, page: number) {
  const data = lines.slice((page - 1) * linesPerPage, page * linesPerPage)
  return { count, lines, data, current_page: page, last_page: Math.ceil(lines.length / linesPerPage) }
}

/** A partner camp's ranking. Thousands of members come in one reply, so they are drawn page by page from it. */
export function useCampRanking(camp_id: string) {
  const filter = useFilter({ status: '' })

  async function getList(page: number, keyword: string) {
    if (page > 1) return { code: 200, msg: '', data: pageOfCamp(shownCamp(), page) }
    const { code, msg, data } = await request('partner_camp/userIndex', { camp_id, keyword, ...filter.applied })
    const lines = (data?.data ?? []).flatMap(linesOf)
    return { code, msg, data: pageOfCamp({ count: data?.count ?? 0, lines }, 1) }
  }
  const ranking = useRanking({
    getData: () => request('partner_camp/home', { camp_id }),
    getList,
    of: () => filter.applied,
  })
  // Filled by page 1, so it may be read only for later pages.
  const shownCamp = (): Camp => ranking.list.fields!

  return { ranking, filter }
}
