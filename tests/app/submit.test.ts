import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { usePagedList } from '@/common/data/list'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { refusals } from '@/config/relogin'
import { Unanswered } from '@/config/request'
import { shown } from '@/kit/dialogs'

/** A host that counts draws. While it is `down`, no answer comes back. */
function makeHost() {
  const host = { draws: 0, calls: 0, isDown: false }
  async function read() {
    host.calls++
    if (host.isDown) throw new Unanswered('failed')
    return { code: 200, msg: '', data: [{ id: host.draws }] }
  }
  return { host, read }
}

const sources = {
  record(read: ReturnType<typeof makeHost>['read']) {
    const source = useRecord(read, { immediate: false })
    return { source, load: source.load }
  },
  list(read: ReturnType<typeof makeHost>['read']) {
    const source = usePagedList(read, { immediate: false, pullDown: false })
    return { source, load: source.reload }
  },
}

/** The first draw gets no answer, and neither does the read after it. */
async function loseFirstDraw(kind: keyof typeof sources, { hasArrived = true } = {}) {
  const { host, read } = makeHost()
  const { source, load } = sources[kind](read)
  await load()
  const { submit } = useSubmit(
    async () => {
      if (hasArrived || !host.isDown) host.draws++
      await read()
    },
    { reread: source },
  )
  host.isDown = true
  await submit()
  return { host, submit, load }
}
const kinds = ['record', 'list'] as const

test.each(kinds)('nothing is sent until the user has seen what a lost action did to the %s', async kind => {
  const { host, submit } = await loseFirstDraw(kind)
  await submit()
  host.isDown = false
  const second = submit()
  await vi.waitFor(() => expect(shown.dialogs[0]?.content).toContain('列表已更新'))
  shown.dialogs[0]!.close()
  await second
  expect(host.draws).toBe(1)
  await submit()
  expect(host.draws).toBe(2)
})

test.each(kinds)('a tap goes through once the %s turns out unchanged', async kind => {
  const { host, submit } = await loseFirstDraw(kind, { hasArrived: false })
  host.isDown = false
  await submit()
  expect(host.draws).toBe(1)
})

test.each(kinds)('after any other load of the %s the next tap goes out at once', async kind => {
  const { host, submit, load } = await loseFirstDraw(kind)
  host.isDown = false
  await load()
  host.calls = 0
  await submit()
  // One more read would take away the later pages of a list, and the tap would seem to concern moved rows.
  expect(host).toMatchObject({ draws: 2, calls: 1 })
})

test('what the record shows after a refusal is followed up, but not in the middle of the next action', async () => {
  const { host, read } = makeHost()
  const record = useRecord(read, { immediate: false })
  await record.load()
  const onReread = vi.fn()
  const refuse = async () => void refusals.count++
  const { submit } = useSubmit((send: () => Promise<void>) => send(), { reread: record, onReread })

  host.draws++
  await submit(refuse)
  await vi.waitFor(() => expect(onReread).toHaveBeenCalledOnce())

  host.draws++
  await submit(refuse)
  await submit(() => vi.waitFor(() => expect(record.data).toEqual([{ id: 2 }])))
  await nextTick()
  expect(onReread).toHaveBeenCalledOnce()
})

test('a success that lacks the expected data is told like a lost answer, not met with silence', async () => {
  const report = vi.fn()
  vi.stubGlobal('reportError', report)
  const onLost = vi.fn()
  const { submit, busy } = useSubmit(async () => (JSON.parse('null') as { id: number }).id, { onLost })
  await submit()
  expect(shown.toast.text).toBe('网络异常，请检查网络')
  expect([onLost.mock.calls.length, report.mock.calls.length, busy.value]).toEqual([1, 1, false])
})
