import { computed, reactive, ref } from 'vue'
import { weightedLength } from '@/common/format/textLength'
import { usePagedList } from '@/common/data/list'
import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'

/** The reviews of goods: the top ones, and a paged list that can be limited to those with pictures. */
export function useEvaluations(goods_id: string) {
  const top = useRecord(() => request('goods/commentHot', { goods_id }), { once: true })
  /** Undefined while loading. */
  const hot = computed(() => top.data ?? (top.failed ? { data: [], current_page: 1, last_page: 1 } : undefined))

  const withPictures = ref(false)
  const pictured = ref(0)
  const list = usePagedList(
    async page => {
      const reply = await request('goods/commentIndex', { page, goods_id, is_image: withPictures.value ? 1 : '' })
      if (reply.code === 200) pictured.value = reply.data?.image_count ?? 0
      return reply
    },
    { of: withPictures, once: true, pullDown: false },
  )
  return reactive({ hot, list, withPictures, pictured })
}

const lengthOf = (text: string) => weightedLength(text, 2)
/** Shortens a text that is too long for a list (a Latin character counts 1, a Chinese one 2). Undefined if it fits. */
export function truncatedText(text: string, most = 86): string | undefined {
  if (lengthOf(text) <= most) return undefined
  let length = 0
  return [...text].filter(letter => (length += lengthOf(letter)) <= most - 8).join('')
}
