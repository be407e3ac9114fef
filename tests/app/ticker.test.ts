import { expect, onTestFinished, test, vi } from 'vitest'
import { createApp, h, nextTick, reactive } from 'vue'
import Ticker from '@/components/content/Ticker.vue'
import { pageKey, stack, type Page } from '@/kit/pages'

function mountTicker(count: number, visible: number) {
  vi.useFakeTimers()
  const page = reactive({ shown: true }) as Page
  const state = reactive({ rows: [...Array(count).keys()], changes: [] as number[] })
  const root = document.createElement('div')
  const app = createApp(() =>
    h(
      Ticker<number>,
      { rows: state.rows, visible, height: 40, onChange: index => state.changes.push(index) },
      { default: ({ row }: { row: number }) => row },
    ),
  )
  stack.push(page)
  app.provide(pageKey, page).mount(root)
  onTestFinished(() => {
    app.unmount()
    stack.length = 0
  })
  const inSight = () => [...root.querySelectorAll('.ticker > :not([inert])')].map(cell => Number(cell.textContent))
  const move = (times: number) => vi.advanceTimersByTimeAsync(times * 3000)
  return { page, state, root, inSight, move }
}

test('it goes round with several rows in sight, tells its position, and rests while its page is hidden', async () => {
  const { page, state, inSight, move } = mountTicker(5, 3)
  await move(4)
  expect([inSight(), state.changes]).toEqual([
    [4, 0, 1],
    [1, 2, 3, 4],
  ])
  page.shown = false
  await nextTick()
  await move(3)
  expect(inSight()).toEqual([4, 0, 1])
})

test('added rows keep the position; a list that fits stands still from its first row', async () => {
  const { state, root, inSight, move } = mountTicker(5, 3)
  await move(3)
  state.rows = [...Array(1000).keys()]
  await nextTick()
  expect(inSight()).toEqual([3, 4, 5])
  expect(root.querySelectorAll('.ticker > *')).toHaveLength(5)
  state.rows = [0, 1]
  await nextTick()
  await move(1)
  expect(inSight()).toEqual([0, 1])
})
