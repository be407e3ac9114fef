import { computed, ref, shallowRef } from 'vue'
import { imgUrl } from '@/common/pictures/address'
import { callHost } from '@/kit/http'
import type { Verse } from './api'

/** The second page's content: a random verse each time. */
export function useVerses() {
  const all = shallowRef<Verse[]>([])
  const at = ref(0)
  const another = () => void (at.value = Math.floor(Math.random() * all.value.length))

  async function load() {
    const { text } = await callHost(imgUrl('zozive_daz/static/js/second.json'))
    const found: Verse[] = JSON.parse(text)
    all.value = found.map(verse => ({ ...verse, img: imgUrl(verse.img) }))
    another()
  }
  // A failure is ignored: without verses there is simply no second page.
  return { verse: computed(() => all.value[at.value]), another, load: () => load().catch(() => {}) }
}
