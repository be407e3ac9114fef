import { reactive, ref, shallowRef } from 'vue'
import { repeatable, Unanswered } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { slideEnd } from '@/kit/slide'

interface RecordOptions {
  /** A refusal isn't toasted. */
  silent?: boolean
  /** Loads at once; false: the first `load()` does. */
  immediate?: boolean
}

/** One thing that a page shows, asked for at once. `<RecordView>` draws it, its time of waiting and its failure. */
export function useRecord<T>(
  ask: () => Promise<{ code: number; msg: string; data: T }>,
  { silent, immediate = true }: RecordOptions = {},
) {
  const data = shallowRef<T>()
  const failed = ref(false)
  let asked = 0
  async function load() {
    const mine = ++asked
    failed.value = false
    try {
      const reply = await repeatable(ask)
      await slideEnd()
      if (mine !== asked) return // a later answer is truer
      if (reply.code === 200) return void (data.value = reply.data)
      if (!silent) toast(reply.msg)
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
    }
    if (mine === asked) failed.value = true
  }
  if (immediate) void load()
  return reactive({ data, failed, load })
}
