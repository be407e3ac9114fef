import { computed, reactive, ref, shallowRef } from 'vue'
import { usePagedList } from '@/common/data/list'
import { uniqueBy } from '@/common/data/unique'
import type { Id, PageOf, Reply } from '@/config/request'
import { listen } from '@/kit/events'
import type { Video } from '../api'
import { page_size } from '../lists'
import { readVideo, showLike } from './video'

type Ask = (page: number) => Promise<Reply<{ reply: PageOf<Video> }>>

/** Where a list opens: at the video with this `id` if the page of `position` has it, otherwise at that position. */
interface Start {
  position: number
  id?: Id
}
interface VideoListOptions {
  start?: Start
  /** Runs when the first rows, or those of a reload, have arrived. */
  onOpened?: () => void
}

/** Two paged lists that run away from `startPage`: one to the last page, and one, reversed, to the first. */
function pagesAround(ask: Ask, startPage: number) {
  const options = { immediate: false, pullDown: false, silent: true, stopsAtEnd: true }
  const later = usePagedList(async step => {
    const { data, ...reply } = await ask(startPage + step - 1)
    return { ...reply, data: data && { ...data, data: (data.data ?? []).map(readVideo) } }
  }, options)
  const earlier = usePagedList(async step => {
    const { data, ...reply } = await ask(startPage - step)
    const rows = (data?.data ?? []).map(readVideo).reverse()
    return { ...reply, data: { data: rows, current_page: step, last_page: startPage - 1 } }
  }, options)
  return { later, earlier, hasEarlier: () => startPage > 1 && earlier.state !== 'end' }
}

export type VideoList = ReturnType<typeof useVideoList>

/** The videos of a pager, and the current one. It opens at any page and grows at both ends. */
export function useVideoList(ask: Ask, { start = { position: 0 }, onOpened }: VideoListOptions = {}) {
  const pages = shallowRef(pagesAround(ask, 1))
  /** Takes the place of `pages` once it has arrived, so that a failed reload changes nothing. */
  const opening = shallowRef(pages.value)
  /** Ids. The pages keep these rows: without them they would be read again, perhaps without the current video. */
  const deleted = reactive(new Set<string>())
  const rows = computed(() => {
    const { earlier, later } = pages.value
    const staying = [...earlier.rows.toReversed(), ...later.rows].filter(({ id }) => !deleted.has(String(id)))
    return uniqueBy(staying, video => video.id)
  })
  // The same video may stand in another list too.
  listen('videoLiked', ({ id, isKept }) => {
    for (const video of rows.value) if (String(video.id) === String(id)) showLike(video, isKept)
  })
  const state = computed(() => (rows.value.length ? pages : opening).value.later.state)

  /** An id rather than a position, which changes when an earlier page arrives. */
  const currentId = ref<string>()
  const positionOf = (id: Id | undefined) => rows.value.findIndex(video => String(video.id) === String(id))
  const index = computed(() => Math.max(0, positionOf(currentId.value)))
  const select = (at: number) => (currentId.value = String(rows.value[at]?.id))
  listen('videoDeleted', id => {
    const at = index.value
    deleted.add(String(id))
    // The next one takes its place.
    if (positionOf(currentId.value) < 0) select(Math.min(at, rows.value.length - 1))
  })

  /** True if the rows arrived. */
  async function open({ position, id }: Start): Promise<boolean> {
    const startPage = Math.floor(position / page_size) + 1
    const fresh = (opening.value = pagesAround(ask, startPage))
    await fresh.later.reload()
    if (opening.value !== fresh || !fresh.later.loaded) return false
    if (!fresh.later.rows.length && startPage > 1) {
      // The list has become shorter than that: play its last video.
      const lastPage = Math.min(fresh.later.fields?.last_page || 1, startPage - 1)
      return open({ position: lastPage * page_size - 1, id })
    }
    pages.value = fresh
    const tapped = positionOf(id)
    select(tapped >= 0 ? tapped : Math.min(position % page_size, rows.value.length - 1))
    onOpened?.()
    if (index.value === 0) void loadEarlier()
    return true
  }

  async function loadEarlier() {
    if (pages.value.hasEarlier()) await pages.value.earlier.more()
  }

  /** Loads the first rows, or the next page. After a failure it asks for the same page again. */
  async function more() {
    if (rows.value.length) await pages.value.later.more()
    else if (state.value !== 'loading') await open(start)
  }

  /** Makes a row the current one, and loads on at whichever end is near. */
  async function moveTo(at: number) {
    select(at)
    if (rows.value.length - at - 1 <= 2) await more()
    if (index.value <= 5) await loadEarlier()
  }

  return reactive({ rows, index, state, more, moveTo, reload: () => open({ position: 0 }) })
}
