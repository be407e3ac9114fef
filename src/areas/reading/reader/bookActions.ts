/*
 * Collects the book that is being read, and shares it or one of its chapters. Both actions draw on
 * the same book record and can read it first if it isn't there yet. The outcome of collecting is
 * written back into that record, from which `isCollected` is derived.
 */
import { computed, type Ref } from 'vue'
import { useOpening } from '@/common/data/submit'
import { useHostToggle } from '@/common/data/toggle'
import { contentShare, type SharedContent } from '@/common/share/content'
import { request, type Id } from '@/config/request'
import { requireLogin, session } from '@/config/session'
import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import type { ChapterRow } from '../books/api'
import type { BookInfo } from '../books/records'

type ShareSheet = Readonly<Ref<{ open: (content: SharedContent) => unknown } | null>>

/** Collecting and sharing the book that is being read. */
export function useBookActions(bid: Id, bookInfo: BookInfo, sheet: ShareSheet) {
  const page = usePage()

  const isCollected = computed(() => bookInfo.data && bookInfo.data.is_collect === 1)
  const setCollected = useHostToggle({
    event: 'bookCollected',
    id: () => bid,
    isKept: () => isCollected.value,
    // `loading()` raises the mask at once; the function it returns takes it down, also when the
    // read fails.
    read: async () => (await bookInfo.readNow().finally(loading())).is_collect === 1,
    async send() {
      const reply = await request('book/collectUpdate', { id: bid })
      // The host's answer decides, not the wish: `is_collect` 1 gives true, 0 false, and a reply
      // without data undefined.
      return { ...reply, isKept: reply.data ? reply.data.is_collect === 1 : undefined }
    },
    onChange: isKept => (bookInfo.data &&= { ...bookInfo.data, is_collect: isKept ? 1 : 0 }),
  })
  async function collect() {
    // Fixed before the login, so that `set` asks for the state the user tapped for. An unloaded
    // record counts as not collected.
    const wanted = !isCollected.value
    const set = async () => {
      const isKept = await setCollected(wanted)
      if (isKept !== undefined) toast(isKept ? '收藏成功' : '取消收藏成功')
    }
    // Another user who logs in hasn't asked for it.
    if (await requireLogin(session.user, set)) await set()
  }

  /** Shares the chapter, or without one the book. */
  const { submit: share } = useOpening(async (chapter?: ChapterRow) => {
    const { thumb: image, name, intro } = bookInfo.data ?? (await bookInfo.readNow().finally(loading()))
    // The read may outlast the user's stay on the page.
    if (!page.isOnTop) return
    sheet.value!.open(
      contentShare(
        chapter
          ? { source: 'chapter', id: `${bid},${chapter.id}`, title: chapter.title, image, intro }
          : { source: 'book', id: bid, title: name, image, intro },
      ),
    )
  })

  return { isCollected, collect, share }
}
