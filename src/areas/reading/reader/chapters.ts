import { shallowReactive } from 'vue'
import { toastIfLost } from '@/common/data/lost'
import { request, type Id } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { slideEnd } from '@/kit/slide'
import type { Chapter } from '../books/api'
import { cleanBody } from './body'

/** Why the host withholds a chapter: it takes a card, or it is only lent in print. */
export type Lock = 'card' | 'print'
const locks: Record<number, Lock> = { 4001: 'card', 4000: 'print' }

export type ChapterText = Omit<Chapter, 'content'> & { body: string }

/** What is known of a chapter: its text, with the page count once it has been drawn, or its lock. */
export interface KeptChapter {
  text?: ChapterText
  totalPage?: number
  lock?: Lock
}

/** A book's chapters, each kept under its id, so that no late reply can take the place of another. */
export function useChapters() {
  const kept = shallowReactive(new Map<string, KeptChapter>())
  const reads = new Map<string, Promise<KeptChapter | undefined>>()
  const get = (id: Id | undefined) => kept.get(String(id))

  async function ask(id: Id, keepsText: boolean): Promise<KeptChapter | undefined> {
    try {
      const { code, msg, data } = await request('book/sectionDetail', { id }, { isReturn: 1 })
      await slideEnd()
      if (code === 200 && data) return { text: { ...data, id, body: cleanBody(data.content) } }
      if (locks[code] && !keepsText) return { lock: locks[code] }
      toast(msg)
    } catch (error) {
      toastIfLost(error)
    }
  }

  /**
   * Asks the host anew. Undefined: the read failed, the user has been told, and what was kept stays. With `keepsText`
   * a lock counts as such a failure.
   */
  function read(id: Id, { keepsText = false } = {}) {
    const key = String(id)
    const reading: Promise<KeptChapter | undefined> = ask(id, keepsText).then(found => {
      // A newer read has the last word: this one may have left before a purchase.
      if (reads.get(key) !== reading) return reads.get(key) ?? get(id)
      reads.delete(key)
      if (found) kept.set(key, { ...found, totalPage: found.text && get(id)?.totalPage })
      return found
    })
    reads.set(key, reading)
    return reading
  }

  /** Asks the host only for a chapter that is neither kept nor on its way. */
  const need = async (id: Id) => get(id) ?? reads.get(String(id)) ?? read(id)

  function setPageCount(id: Id, totalPage: number) {
    const chapter = get(id)
    if (chapter?.text && chapter.totalPage !== totalPage) kept.set(String(id), { ...chapter, totalPage })
  }

  function forgetLocks() {
    for (const [key, { lock }] of kept) if (lock) kept.delete(key)
  }

  return { get, read, need, setPageCount, forgetLocks }
}
