import { computed, reactive, ref, shallowReactive, watch } from 'vue'
import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import type { Category, SubCategory } from './api'

/** The mall's top categories, and the sub-categories of the current one. */
export function useCategories() {
  const top = useRecord(
    async () => {
      const { msg, data } = await request('Index/index', {}, { method: 'GET' })
      // The first entry is the home tab's own recommendation, not a category.
      return { code: 200, msg, data: data?.data?.goods?.slice(1) ?? [] }
    },
    { once: true },
  )
  const index = ref(0)
  const current = computed(() => top.data?.[index.value])
  /** By category; no entry while the first answer is awaited. */
  const children = shallowReactive(new Map<number, SubCategory[]>())

  async function loadChildren({ id }: Category) {
    if (children.get(id)?.length) return
    children.delete(id)
    try {
      const { code, data } = await request(
        'index/child_categorylist',
        { category_id: id },
        { method: 'GET', isReturn: 1 },
      )
      if (code === 200) children.set(id, data?.child_categorylist ?? [])
    } finally {
      if (!children.has(id)) children.set(id, [])
    }
  }
  watch(current, category => category && loadChildren(category))

  return reactive({ top, index, current, children: computed(() => current.value && children.get(current.value.id)) })
}
