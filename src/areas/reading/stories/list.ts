/*
 * Loads the story categories first, then lists the stories of the chosen one. The arrival of the
 * categories chooses the first, and until then no search reaches the list.
 */
import { computed, reactive, ref, watch, type MaybeRefOrGetter } from 'vue'
import { usePagedList } from '@/common/data/list'
import { useRecord } from '@/common/data/record'
import { request, type Id } from '@/config/request'
import { onPullDown } from '@/kit/pages'
import { recordWith } from '@/kit/shape'
import { maskFirstPage } from '../masks'

export type Stories = ReturnType<typeof useStories>

/** The categories, and the stories of the chosen one that match `word`. */
export function useStories(word?: MaybeRefOrGetter<string>) {
  const home = useRecord(() => request('story/home'), { once: true, shape: recordWith() })
  const categories = computed(() => home.data?.cate_list ?? [])
  const topTypeKey = ref<Id>()

  // Not loaded at once, since `cate_id` needs a chosen category.
  const list = usePagedList(
    (page, keyword) => maskFirstPage(page, request('story/index', { page, cate_id: topTypeKey.value!, keyword })),
    { once: true, of: topTypeKey, word, immediate: false, pullDown: false },
  )

  // An empty category list leaves the choice as it is.
  watch(categories, ([first]) => first && (topTypeKey.value = first.key))

  const search = () => topTypeKey.value !== undefined && list.reset()
  // Without a category there is nothing to list, so the pull fetches the categories instead.
  onPullDown(() => (topTypeKey.value === undefined ? home.load() : list.reload()))

  return reactive({ home, categories, topTypeKey, list, search })
}
