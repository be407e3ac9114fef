import { computed, reactive, ref, shallowRef } from 'vue'
import type { Point } from '@/kit/longPress'

interface Entry {
  title: string
  run: () => unknown
}

/**
 * The long-press menu of a list: `v-long-press="point => menu.open(row, point)"` on the rows, and
 * `<LongPressPopup v-bind="menu.popup" />`. It acts on the pressed row, however the list has moved since.
 */
export function usePressMenu<Row>(entriesOf: (row: Row) => Entry[]) {
  const isOpen = ref(false)
  const pressed = shallowRef({ popData: [] as Entry[], x: 0, y: 0 })

  function open(row: Row, point: Point) {
    pressed.value = { popData: entriesOf(row), ...point }
    isOpen.value = true
  }
  const popup = computed(() => ({
    ...pressed.value,
    modelValue: isOpen.value,
    'onUpdate:modelValue': (value: boolean) => (isOpen.value = value),
    onTapPopup: (entry: Entry) => entry.run(),
  }))
  return reactive({ open, popup })
}
