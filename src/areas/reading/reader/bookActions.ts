import type { Ref } from 'vue'
import { useSubmit } from '@/common/data/submit'
import type { SharedContent } from '@/common/share/content'
import { request } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import type { ChapterRow, Id } from '../books/api'
import type { BookInfo } from '../books/records'

type ShareSheet = Readonly<Ref<{ open: (content: SharedContent) => unknown } | null>>

/** Collecting and sharing the book that is being read. */
export function useBookActions(bid: Id, bookInfo: BookInfo, sheet: ShareSheet) {
  const page = usePage()

  const { submit: collect } = useSubmit(
    async () => {
      const { code, msg, data } = await request('book/collectUpdate', { id: bid })
      if (code !== 200) return toast(msg)
      if (bookInfo.data) bookInfo.data = { ...bookInfo.data, is_collect: data.is_collect }
      else void bookInfo.load()
      toast(Number(data.is_collect) === 1 ? '收藏成功' : '取消收藏成功')
    },
    { onLost: bookInfo.load },
  )

  /** Shares the chapter, or without one the book. */
  async function share(chapter?: ChapterRow) {
    if (!bookInfo.data) await bookInfo.load().finally(loading())
    if (!bookInfo.data || !page.shown) return
    const { thumb: image, name, intro } = bookInfo.data
    sheet.value!.open(
      chapter
        ? { source: 'chapter', id: `${bid},${chapter.id}`, title: chapter.title, image, intro }
        : { source: 'book', id: bid, title: name, image, intro },
    )
  }

  return { collect, share }
}
