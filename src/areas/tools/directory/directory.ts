import { ref } from 'vue'
import { usePagedList } from '@/common/data/list'
import { request, type Id } from '@/config/request'
import { loading } from '@/kit/dialogs'
import { onPullDown } from '@/kit/pages'
import { useSearchPlace } from '../shops/place'

/** These lists load only when the page has a place or a word for them. */
export const directoryPaging = { immediate: false, pullDown: false, once: true }

/** The merchants' directory: its place, its categories, and the merchants of the current one. */
export function useDirectory() {
  const place = useSearchPlace({ onLocated: reload, onPicked: reload })
  const cateList = usePagedList(page => request('base_shop/catelist', { page }), directoryPaging)
  const cateId = ref<Id>()
  const list = usePagedList(
    page => request('base_shop/index', { cate_id: cateId.value, ...place.around, page }),
    directoryPaging,
  )

  /** The present merchants stay until others come, unless they are those of another place. */
  async function reload({ isSamePlace = false } = {}): Promise<void> {
    await cateList.reload()
    // A reload brings only the first page of categories, which may not hold the current one.
    const isKept = cateList.rows.some(({ id }) => id === cateId.value)
    if (!isKept) cateId.value = cateList.rows[0]?.id
    if (cateId.value !== undefined) await (isSamePlace && isKept ? list.reload() : list.reset())
  }
  onPullDown(() => reload({ isSamePlace: true }))

  function switchCategory(id: Id) {
    cateId.value = id
    return list.reset().finally(loading())
  }

  return { place, cateList, cateId, list, reload, switchCategory }
}
