/*
 * Tests usePagedList, the list that loads its rows page by page, against a small host held in
 * memory. `openList` reads the first page and returns the host beside the list, so a test can
 * change the host's rows between two reads and compare what is shown with what the host holds. The
 * host also logs its requests as page and word, which shows which pages were read and in what
 * order. Later tests pass their own fetch function where the shape or the timing of the reply
 * matters.
 */
import { describe, expect, test, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import { usePagedList, type ListOptions } from '@/common/data/list'
import { pageOf } from '../../sandbox/core/handlers'

/**
 * Both ends are included: numbers(11, 13) is [11, 12, 13].
 */
const numbers = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => from + i)

/** A list over a host whose pages hold three rows. */
async function openList(count: number, options: ListOptions = {}) {
  // The fetch function reads this object anew at each call, so a test changes the next reply by
  // assigning to `ids` or `price`.
  const host = { ids: numbers(1, count), price: 1, asked: [] as [page: number, word: string][] }
  const list = usePagedList(
    async (page, word) => {
      host.asked.push([page, word])
      // The rows are built only after this wait, so a change made right after `list.more()` is
      // already in the reply.
      await Promise.resolve()
      const rows = host.ids.map(id => ({ id, price: host.price }))
      return { code: 200, msg: '', data: pageOf(rows, String(page), 3) }
    },
    { pullDown: false, immediate: false, ...options },
  )
  await list.reload()
  function remove(ids: number[]) {
    host.ids = host.ids.filter(id => !ids.includes(id))
    // `drop` gets fresh objects, not the rows of the list, so it has to find them by id.
    list.drop(...ids.map(id => ({ id, price: 1 })))
  }
  // Each attempt loads one more page, and waitFor repeats it until the state is "end".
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

// Two pages, 1 to 6, are loaded before the drop. Without 1, 2, 4 and 5 the host's third page is 11
// to 13, so going straight on to it would skip 7 to 10. In the last case the host keeps 3 to 7,
// whose third page is empty although 7 was never shown.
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

// Without row 2 the fourth page is 11 to 13. It supplies 13, which moved up from the fifth page,
// so the pages before it needn't be read again.
test('after a drop on the first of four pages only the last one is read again, with the next', async () => {
  const { host, list, remove } = await openList(20)
  for (let page = 2; page <= 4; page++) await list.more()
  host.asked.length = 0
  remove([2])
  await list.more()
  expect(host.asked.map(([page]) => page)).toEqual([4, 5])
})

test('a dropped row stays away until the next reload, although the host still lists it', async () => {
  const { list, shown, readToEnd } = await openList(7)
  // Only the list drops row 2. The host still sends it when the first page is read again, so the
  // list has to remember it until `reload`.
  list.drop(list.rows[1]!)
  await readToEnd()
  expect(shown()).toEqual([1, 3, 4, 5, 6, 7])
  await list.reload()
  expect(shown()).toEqual([1, 2, 3])
})

test('a row dropped while the next page is on its way skips nothing', async () => {
  const { host, list, remove, readToEnd, shown } = await openList(13)
  // Not awaited, so row 1 goes before the reply is built. The second page is then 5 to 7, and 4
  // would be missed if the list took it as the next rows.
  void list.more()
  remove([1])
  await readToEnd()
  expect(shown()).toEqual(host.ids)
})

// Three new rows push 1 to 3 onto the second page, where they arrive a second time. Seven push
// them further, so the second page holds new rows only.
test.for([1, 3, 7])('rows that come at the top while the user scrolls (%d) show no other row twice', async count => {
  const { host, readToEnd, shown } = await openList(7)
  host.ids = [...numbers(11, 10 + count), ...host.ids]
  await readToEnd()
  expect(shown().filter(id => id <= 7)).toEqual(numbers(1, 7))
})

test('equal rows without an id are all shown', async () => {
  // Five separate objects with equal content. Without an id, equality must not count as being the
  // same row.
  const rows = Array.from({ length: 5 }, () => ({ income: '1.00' }))
  const list = usePagedList(async page => ({ code: 200, msg: '', data: pageOf(rows, String(page), 3) }), {
    pullDown: false,
    immediate: false,
  })
  await list.reload()
  await list.more()
  expect(list.rows).toHaveLength(5)
})

test('later pages, and pages read again after a drop, keep the searched word', async () => {
  const word = ref('茶')
  const { host, list, remove } = await openList(13, { word })
  // The new word takes effect only with `reload`. Until then both the repeated first page and the
  // second one ask for the old word, or the list would mix two searches.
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

// The first function serves pages of 3, 3 and 1 rows. The second takes no page number, and its
// three rows are the whole list even though the reply speaks of three pages and a total of seven.
test.each([
  ['asked for pages without a `last_page`, it ends with the `total`', (page: number) => pageRows(page), 7],
  ['asked for the whole at once, it has one page, whatever the reply says', () => pageRows(1, { last_page: 3 }), 3],
])('%s', async (_, ask: (page: number) => ReturnType<typeof pageRows>, count) => {
  const list = usePagedList(ask, { pullDown: false, immediate: false })
  await list.reload()
  for (let i = 0; i < 5; i++) await list.more()
  expect([list.rows.length, list.state]).toEqual([count, 'end'])
})
/** Three of seven rows. */
async function pageRows(page: number, more?: { last_page: number }) {
  // Takes only the rows and the total from the page, so `last_page` is there only when a test
  // passes it in.
  const { data, total } = pageOf(numbers(1, 7), String(page), 3)
  return { code: 200, msg: '', data: { data, total, ...more } }
}

test('asking past the end keeps the end state and finds rows that have come since', async () => {
  const { host, list, shown } = await openList(3)
  // The state is checked before the reply can arrive: asking past the end must not switch it back
  // to loading. The second `more` joins this request, so page 2 is logged once for both and once
  // more after row 4 has come.
  const asking = list.more()
  expect(list.state).toBe('end')
  await Promise.all([asking, list.more()])
  host.ids.push(4)
  await list.more()
  expect(host.asked.map(([page]) => page)).toEqual([1, 2, 2])
  expect(shown()).toEqual([1, 2, 3, 4])
})

test('a check of rows while the next page is on its way lets that page arrive', async () => {
  const { list, readToEnd, shown } = await openList(7)
  void list.more()
  expect(await list.stillHolds(list.rows[0]!)).toBe(true)
  await readToEnd()
  expect(shown()).toEqual(numbers(1, 7))
})

test('a list that stops at its end asks for nothing more', async () => {
  const { host, list } = await openList(3, { stopsAtEnd: true })
  await list.more()
  expect(host.asked).toHaveLength(1)
})

test("the reply's other fields belong to the rows that are shown, never to a reply that was overtaken", async () => {
  // Holds the resolver of each request in the order of asking, so the test can answer the second
  // load before the first.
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

describe('read again when its page returns, a list of four pages', () => {
  /** With the third page in view. */
  async function openDeepList() {
    const opened = await openList(20)
    for (let page = 2; page <= 4; page++) await opened.list.more()
    opened.host.asked.length = 0
    // Taken as shares of the twelve loaded rows, 0.55 to 0.7 is 6.6 to 8.4, which lies within the
    // third page (rows 7 to 9).
    return { ...opened, reread: () => opened.list.rereadInView([0.55, 0.7]) }
  }
  const pages = (asked: [page: number, word: string][]) => asked.map(([page]) => page)

  test('asks for the first page and that in view, and shows their changes in place', async () => {
    const { host, list, reread, shown } = await openDeepList()
    // The fourth row is on the second page, which isn't read again, so it must remain the very
    // same object.
    const [, , , fourth] = list.rows
    host.price = 2
    await reread()
    expect(pages(host.asked)).toEqual([1, 3])
    expect(shown()).toEqual(numbers(1, 12))
    expect(list.rows.filter(row => row.price === 2).map(row => row.id)).toEqual([1, 2, 3, 7, 8, 9])
    expect(list.rows[3]).toBe(fourth)
  })

  test('without news nothing is drawn again', async () => {
    const { list, reread } = await openDeepList()
    // The host builds new row objects for each reply, so keeping the same array means that rows
    // are compared by content.
    const { rows } = list
    await reread()
    expect(list.rows).toBe(rows)
  })

  test('a row that has gone or come leaves no gap and no double', async () => {
    const { host, reread, readToEnd, shown } = await openDeepList()
    // The host now begins 0, 1, 3, 4, 5, 6, 7, 9, 10. The pages read again are 0, 1, 3 and 7, 9,
    // 10, which still fit around 4, 5, 6. The list then ends after these nine rows, and the rest
    // is loaded by scrolling.
    host.ids = [0, ...host.ids.filter(id => ![2, 8].includes(id))]
    await reread()
    expect(shown()).toEqual(host.ids.slice(0, 9))
    await readToEnd()
    expect(shown()).toEqual(host.ids)
  })

  test('a change that the user makes meanwhile outranks the older reply', async () => {
    const { host, list, reread } = await openDeepList()
    const reading = reread()
    // The reply under way still has price 1. The patch wins, and `awaitsReread` stays true until a
    // later reading has brought the host's own state.
    list.patch(list.rows[0]!, { price: 5 })
    await reading
    expect(list.rows[0]!.price).toBe(5)
    expect(list.awaitsReread).toBe(true)
    host.price = 5
    await reread()
    expect(list.awaitsReread).toBe(false)
  })
})

test('a tab and a filter that change at once begin the list anew with one request', async () => {
  const [tab, filter] = [ref(0), ref(0)]
  const { host } = await openList(4, { of: [tab, filter] })
  host.asked = []
  // Both refs change within one tick, so the list must gather them into a single request for page
  // 1.
  tab.value = filter.value = 1
  await nextTick()
  expect(host.asked).toEqual([[1, '']])
})
