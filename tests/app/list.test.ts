import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { usePagedList, type ListOptions } from '@/common/data/list'
import { pageOf } from '../../sandbox/core/handlers'

const numbers = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => from + i)

/** A list over a host whose pages hold three rows. */
async function openList(count: number, options: ListOptions = {}) {
  const host = { ids: numbers(1, count), asked: [] as [page: number, word: string][] }
  const list = usePagedList(
    async (page, word) => {
      host.asked.push([page, word])
      await Promise.resolve()
      const rows = host.ids.map(id => ({ id }))
      return { code: 200, msg: '', data: pageOf(rows, String(page), 3) }
    },
    { pullDown: false, immediate: false, ...options },
  )
  await list.reload()
  function remove(ids: number[]) {
    host.ids = host.ids.filter(id => !ids.includes(id))
    list.drop(...ids.map(id => ({ id })))
  }
  const readToEnd = () =>
    vi.waitFor(
      async () => {
        await list.more()
        expect(list.state).toBe('end')
      },
      { interval: 1 },
    )
  return { host, list, remove, readToEnd, shown: () => list.rows.map(row => row.id) }
}

test.for([
  { name: 'one row', count: 13, gone: [2] },
  { name: 'more than a page', count: 13, gone: [1, 2, 4, 5] },
  { name: 'every loaded row', count: 13, gone: numbers(1, 6) },
  { name: 'so many that the next page is empty', count: 7, gone: [1, 2] },
])('after dropping $name, no row is skipped or shown twice', async ({ count, gone }) => {
  const { host, list, remove, readToEnd, shown } = await openList(count)
  await list.more()
  remove(gone)
  await readToEnd()
  expect(shown()).toEqual(host.ids)
})

test('a row dropped while the next page is on its way skips nothing', async () => {
  const { host, list, remove, readToEnd, shown } = await openList(13)
  void list.more()
  remove([1])
  await readToEnd()
  expect(shown()).toEqual(host.ids)
})

test('later pages, and pages read again after a drop, keep the searched word', async () => {
  const word = ref('茶')
  const { host, list, remove } = await openList(13, { word })
  word.value = '咖啡'
  remove([1])
  await list.more()
  await list.reload()
  expect(host.asked).toEqual([
    [1, '茶'],
    [1, '茶'],
    [2, '茶'],
    [1, '咖啡'],
  ])
})

test('asking past the end keeps the end state and finds rows that have come since', async () => {
  const { host, list, shown } = await openList(3, { pastEnd: true })
  const asking = list.more()
  expect(list.state).toBe('end')
  await Promise.all([asking, list.more()])
  host.ids.push(4)
  await list.more()
  expect(host.asked.map(([page]) => page)).toEqual([1, 2, 2])
  expect(shown()).toEqual([1, 2, 3, 4])
})

test("the reply's other fields belong to the rows that are shown, never to a reply that was overtaken", async () => {
  const answers: ((total: number) => void)[] = []
  const list = usePagedList(
    async () => {
      const total = await new Promise<number>(done => answers.push(done))
      return { code: 200, msg: '', data: { data: [{ id: total }], total, income: `${total}.00` } }
    },
    { pullDown: false, immediate: false },
  )
  const loads = [list.reload(), list.reload()]
  answers[1]!(2)
  await loads[1]
  answers[0]!(1)
  await loads[0]
  expect([list.fields?.total, list.fields?.income]).toEqual([2, '2.00'])
  list.clear()
  expect(list.fields).toBeUndefined()
})
