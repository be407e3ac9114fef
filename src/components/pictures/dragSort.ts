import type Sortable from 'sortablejs'
import { onMounted, onScopeDispose, type Ref } from 'vue'

/** Lets the user reorder the container's children that match `draggable`; `move` must reorder the data. */
export function useDragSort(
  container: Readonly<Ref<HTMLElement | null>>,
  draggable: string,
  move: (from: number, to: number) => void,
) {
  let sortable: Sortable | undefined
  let follower: Node | null = null

  onMounted(async () => {
    const library = await import('sortablejs')
    if (!container.value) return
    sortable = library.default.create(container.value, {
      draggable,
      animation: 150,
      // A finger that moves at once scrolls the page.
      delay: 150,
      delayOnTouchOnly: true,
      // Web views differ in their native dragging, and a page clips what is drawn inside it.
      forceFallback: true,
      fallbackOnBody: true,
      fallbackTolerance: 4,
      ghostClass: 'op-30',
      onStart: ({ item }) => (follower = item.nextSibling),
      onEnd({ item, from, oldDraggableIndex = 0, newDraggableIndex = 0 }) {
        // Vue owns these elements: undo the library's move and let the changed data redo it.
        from.insertBefore(item, follower)
        move(oldDraggableIndex, newDraggableIndex)
      },
    })
  })
  onScopeDispose(() => sortable?.destroy())
}
