import { reactive, ref } from 'vue'
import { usePagedList, type ListOptions, type ListReply } from '@/common/data/list'
import { useRecord } from '@/common/data/record'
import { onPullDown } from '@/kit/pages'
import { recordWith } from '@/kit/shape'

interface RankingSettings<Head, Row, Fields> extends Pick<ListOptions, 'of'> {
  /** The member's own standing, and the choices of the filter. */
  getData: () => Promise<{ code: number; msg: string; data: Head }>
  getList: (page: number, keyword: string) => Promise<ListReply<Row, Fields>>
  /** Page 1 is asked for only after the head has come. */
  waitsForHead?: boolean
}

/** The head and the list of a ranking, for `<RankingPage>`. Both are read at once and at every pull-down. */
export function useRanking<Head, Row, Fields>(settings: RankingSettings<Head, Row, Fields>) {
  const { getData, getList, of, waitsForHead } = settings
  const keyword = ref('')
  const head = useRecord(getData, { once: true, shape: recordWith(), immediate: false, duringSlide: true })
  const list = usePagedList(getList, {
    once: true,
    of,
    word: keyword,
    immediate: false,
    pullDown: false,
  })

  async function load() {
    if (!waitsForHead) return void (await Promise.all([head.load(), list.reload()]))
    await head.load()
    if (!head.failed) await list.reload()
  }
  onPullDown(load)
  void load()
  return { head, list, search: reactive({ keyword }), load }
}

/** Both days or neither. They aren't compared: the host finds nothing between reversed ones. */
export function checkDays({ start, end }: { start: string; end: string }) {
  if (end && !start) return '请选择起始时间'
  return start && !end ? '请选择终止时间' : undefined
}

/** The day of "2025-06-01 09:30:00". */
export const dayOf = (time: string | null | undefined) => time?.split(' ')[0] ?? ''
