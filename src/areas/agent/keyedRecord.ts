import { shallowRef } from 'vue'
import { toastIfLost } from '@/common/data/lost'
import { useRecord } from '@/common/data/record'
import type { Shape } from '@/kit/shape'

interface Keyed<Key, Value> {
  key: Key
  value: Value
}

interface KeyedRecordOptions<Value> {
  /** A success with any other `data` counts as a failure. */
  shape: Shape
  /** Loads at once; false: the first `choose()` does. */
  immediate?: boolean
  /** The value of the first key, where the caller has it already. */
  known?: Value
}

/**
 * A record that depends on a key that the user chooses, such as a period. When a load fails, the old value stays and
 * `key` goes back to the one that it belongs to, so that no figure stands under another's label.
 */
export function useKeyedRecord<Key, Value>(
  firstKey: Key,
  ask: (key: Key) => Promise<{ code: number; msg: string; data: Value }>,
  { shape, known, immediate = !known }: KeyedRecordOptions<NoInfer<Value>>,
) {
  const key = shallowRef(firstKey)
  const record = useRecord(() => askFor(key.value), {
    once: true,
    immediate,
    shape: data => shape((data as Keyed<Key, Value>).value),
  })
  if (known) record.data = { key: firstKey, value: known }

  async function askFor(asked: Key) {
    const { code, msg, data } = await ask(asked).catch((error: unknown) => {
      toastIfLost(error)
      throw error
    })
    return { code, msg, data: { key: asked, value: data } satisfies Keyed<Key, Value> }
  }

  async function choose(next: Key) {
    key.value = next
    await record.load()
    if (record.failed && record.data) key.value = record.data.key
  }

  return {
    /** For `<RecordView>`. Its `data` holds the value with its key. */
    record,
    choose,
    get key(): Key {
      return key.value
    },
    /** The value on the screen is that of an earlier key: the new one is on its way. */
    get isOutdated() {
      return !!record.data && record.data.key !== key.value
    },
  }
}
