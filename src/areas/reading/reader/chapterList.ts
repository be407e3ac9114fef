import { until } from '@vueuse/core'
import { computed, watch, type Ref } from 'vue'
import { usePagedList } from '@/common/data/list'
import { request, type Id } from '@/config/request'
import type { Step } from './turning'

/** The book's chapter list. It loads on by itself until it holds the current chapter and the one after it. */
export function useChapterList(book_id: Id, chapterId: Ref<Id | undefined>) {
  const muluList = usePagedList(page => request('book/sectionIndex', { page, book_id }), { once: true })
  /** -1 until the list has reached the chapter. */
  const chapterIndex = computed(() => muluList.rows.findIndex(({ id }) => String(id) === String(chapterId.value)))
  const neighbourId = (step: Step) =>
    chapterIndex.value < 0 ? undefined : muluList.rows[chapterIndex.value + step]?.id
  const knowsNeighbours = computed(() => muluList.state === 'end' || neighbourId(1) !== undefined)

  watch([() => muluList.state, chapterId], () => {
    if (muluList.state === 'idle' && chapterId.value && !knowsNeighbours.value) void muluList.more()
  })

  /** Settles when the neighbours are known or the list has failed once more. */
  async function findNeighbours() {
    if (knowsNeighbours.value) return
    void muluList.more()
    await until(() => knowsNeighbours.value || muluList.state === 'failed').toBe(true)
  }

  return { muluList, chapterIndex, neighbourId, knowsNeighbours, findNeighbours }
}
