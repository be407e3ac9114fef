/*
 * Turns a text into an object URL through `drawCode`. One watcher owns the URL and the state, and
 * draws again when a source changes or a retry raises the counter.
 */
import { reactive, ref, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { drawCode } from './canvas'

type Text = MaybeRefOrGetter<string | null | undefined>
export type DrawnCode = ReturnType<typeof useCodePicture>

/** The picture of a QR code, for `<CodePicture>`. It follows its text, logo and colour, and is released with the page. */
export function useCodePicture(text: Text, { logo, color }: { logo?: Text; color?: Text } = {}) {
  const url = ref('')
  const state = ref<'empty' | 'drawing' | 'drawn' | 'failed'>('empty')
  const attempts = ref(0)

  watch(
    [() => toValue(text), () => toValue(logo) ?? undefined, () => toValue(color) ?? undefined, attempts],
    async ([content, middle, dark], _, onCleanup) => {
      let isOutdated = false
      // Runs before each new drawing and when the watcher stops, so a replaced picture's memory is
      // freed.
      onCleanup(() => {
        isOutdated = true
        URL.revokeObjectURL(url.value)
        url.value = ''
      })
      state.value = content ? 'drawing' : 'empty'
      if (!content) return
      // A failure becomes an empty URL, which ends as "failed"; a drawing overtaken meanwhile is
      // revoked, not shown.
      const drawn = await drawCode(content, { logo: middle, color: dark }).catch(() => '')
      if (isOutdated) return URL.revokeObjectURL(drawn)
      url.value = drawn
      state.value = drawn ? 'drawn' : 'failed'
    },
    { immediate: true },
  )

  return reactive({ url, state, retry: () => void attempts.value++ })
}
