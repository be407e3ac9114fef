import { computed, nextTick, reactive, ref, watch } from 'vue'
import { useDelay } from '@/common/app/timers'
import { keepCurrent } from '@/common/data/current'
import { request, type Id } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { quietly } from '@/kit/quiet'
import { useChapterList } from './chapterList'
import { useChapters, type KeptChapter, type Lock } from './chapters'
import type { Pages, Step } from './turning'

/** In ms, between the reads of a chapter and of its neighbours. */
const readSpacing = 200

/** A page as a layer draws it. */
export interface BookPage {
  chapter: KeptChapter | undefined
  page: number
}

export type OpenBook = ReturnType<typeof useBook>

/** The reader's position in a book, and the chapters around it. Without `cid` it starts at the first chapter. */
export function useBook(bid: Id, cid: Id | undefined) {
  const delay = useDelay()
  const chapters = useChapters()
  const chapterId = ref(cid)
  const curPageNum = ref(0)
  const { muluList, chapterIndex, neighbourId, knowsNeighbours, findNeighbours } = useChapterList(bid, chapterId)
  const content = computed(() => chapters.get(chapterId.value))
  const isCurrent = (id: Id) => String(id) === String(chapterId.value)
  /** The lock that the user has run into, until a card lifts it. */
  const barrier = ref<{ id: Id; lock: Lock }>()
  /** The last read of the current chapter failed. */
  const hasFailed = ref(false)

  /* ---- reading chapters ---- */

  const setHistory = () => void request('book/readUpdate', { section_id: chapterId.value! }, { isReturn: 1 })

  async function getNeighbour(step: Step, get: (id: Id) => Promise<KeptChapter | undefined> = chapters.need) {
    await findNeighbours()
    const id = neighbourId(step)
    return id === undefined || !!(await get(id))
  }
  function rereadNeighbours({ withPrevious }: { withPrevious: boolean }) {
    delay(readSpacing, async () => {
      const isAnswered = await getNeighbour(1, chapters.read)
      if (isAnswered && withPrevious) delay(neighbourId(1) ? readSpacing : 0, () => getNeighbour(-1, chapters.read))
    })
  }

  /** Reads the current chapter. A text that is there already stays if the host refuses. */
  async function getContent() {
    const id = chapterId.value
    if (!id) return
    const keepsText = !!content.value?.text
    hasFailed.value = false
    const found = await chapters.read(id, { keepsText })
    if (!isCurrent(id)) return
    hasFailed.value = !found
    if (!found?.text) return
    setHistory()
    rereadNeighbours({ withPrevious: !keepsText })
  }
  watch(
    () => muluList.rows[0],
    first => {
      chapterId.value ||= first!.id
      void getContent()
    },
    { once: true },
  )

  /** For a chapter's fresh counts. The user may have turned on meanwhile. */
  const reread = (id: Id) => (isCurrent(id) ? getContent() : chapters.read(id, { keepsText: true }))

  let latestJump = 0
  /** Goes to a chapter's first page. False: the reader stays where it was. */
  async function chapterJump(id: Id) {
    const jump = ++latestJump
    if (isCurrent(id)) return true
    const found = await chapters.read(id)
    if (jump !== latestJump) return false
    if (found?.lock) barrier.value = { id, lock: found.lock }
    if (!found?.text) return false
    chapterId.value = id
    curPageNum.value = 0
    setHistory()
    rereadNeighbours({ withPrevious: true })
    return true
  }

  const liftBarrier = () => void (barrier.value = undefined)

  /** After a purchase or a login. False if the barrier stays only because the host didn't answer. */
  async function rereadLocked() {
    chapters.forgetLocks()
    if (!content.value) void getContent()
    void getNeighbour(1)
    void getNeighbour(-1)
    if (!barrier.value) return true
    const { id } = barrier.value
    const found = await chapters.need(id)
    if (found) barrier.value = found.lock && { id, lock: found.lock }
    return !!found
  }
  // The card may have been bought on another phone. Only this reads the locked chapter again.
  keepCurrent({ refresh: () => barrier.value && quietly(rereadLocked), reads: () => 1 }, {})

  /* ---- pages ---- */

  const staysInChapter = (step: Step) =>
    step === 1 ? curPageNum.value + 1 < (content.value?.totalPage ?? 0) : curPageNum.value > 0

  /** The current page, or the one a step away. */
  function pageAt(step: Step | 0): BookPage {
    if (step === 0 || staysInChapter(step)) return { chapter: content.value, page: curPageNum.value + step }
    const chapter = chapters.get(neighbourId(step))
    return { chapter, page: step === 1 ? 0 : (chapter?.totalPage ?? 1) - 1 }
  }

  function setPageCount(id: Id, count: number) {
    chapters.setPageCount(id, count)
    if (isCurrent(id)) curPageNum.value = Math.min(curPageNum.value, count - 1)
  }

  const showPage = (page: number) => void (curPageNum.value = page)

  /** Raises the barrier of a locked chapter. False if it isn't locked. */
  function runInto(id: Id | undefined) {
    const lock = chapters.get(id)?.lock
    if (lock && barrier.value?.id !== id) barrier.value = { id: id!, lock }
    return !!lock
  }

  const pages: Pages = {
    isAtStart: () => curPageNum.value === 0 && knowsNeighbours.value && chapterIndex.value <= 0,
    way(step) {
      if (step === 1 && !content.value?.totalPage) return 'blocked'
      if (staysInChapter(step)) return 'open'
      if (neighbourId(step) === undefined) return knowsNeighbours.value ? 'blocked' : 'pending'
      const { lock, totalPage } = pageAt(step).chapter ?? {}
      return lock ? 'blocked' : totalPage ? 'open' : 'pending'
    },
    async prepare(step) {
      await getNeighbour(step)
      await nextTick() // its layer draws and measures it
    },
    onBlocked(step) {
      if (runInto(chapterId.value) || !content.value || runInto(neighbourId(step))) return
      if (step === 1) toast('已经是最后一章')
    },
    turn(step) {
      const { page } = pageAt(step)
      const id = staysInChapter(step) ? undefined : neighbourId(step)
      curPageNum.value = page
      if (id === undefined) return
      chapterId.value = id
      void getNeighbour(step)
      setHistory()
    },
  }

  return reactive({
    muluList,
    chapterIndex,
    chapterId,
    curPageNum,
    content,
    barrier,
    hasFailed,
    pages,
    pageAt,
    setPageCount,
    showPage,
    runInto,
    getContent,
    reread,
    chapterJump,
    liftBarrier,
    rereadLocked,
  })
}
