/*
 * Searches users by keyword, page by page: `search` resets the list, which calls the loader with
 * the word and page to request.
 */
import { ref } from 'vue'
import { request, Unanswered } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { usePagedList, type PagedListOf } from '../data/list'
import type { FoundUser } from './api'

/** The search for a user to give something to. `<ReceiverList>` shows `users`. */
export function useReceiverSearch() {
  const keyword = ref('')
  const users: PagedListOf<FoundUser> = usePagedList(
    async (page, word) => {
      const reply = await request('user/search', { keyword: word, page }).finally(loading())
      // A refusal for a word that is no longer the searched one must not clear the newer results
      // or toast.
      if (reply.code === 200 || word !== users.searchedWord) return reply
      users.clear()
      toast(reply.msg, { mask: true })
      throw new Unanswered('refused')
    },
    { once: true, word: keyword, immediate: false },
  )
  async function search() {
    // An empty keyword leaves the present list as it is.
    if (keyword.value) await users.reset()
    else toast('请输入要查询的内容', { mask: true })
  }
  return { keyword, users, search }
}
