import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { useRowGuard } from '@/common/data/rowGuard'

test.each([
  ['a row left the middle', [1, 3, 4], 0, true],
  ['a page was appended', [1, 2, 3, 4, 5], 0, false],
  ['the later pages left, and the rest stands still', [1, 2], 0, false],
  ['the later pages left, and the page scrolled back', [1, 2], 120, true],
])('when %s, the rows %j shifted by %i px: a tap is ignored: %s', async (_, after, shift, isIgnored) => {
  vi.useFakeTimers({ toFake: ['performance'] })
  const ids = ref([1, 2, 3, 4])
  const top = vi.fn<() => number>().mockReturnValueOnce(0).mockReturnValue(shift)
  const guard = useRowGuard(() => ids.value.map(id => ({ id })), top)
  ids.value = after
  await new Promise(done => setTimeout(done))
  const tap = Object.defineProperty(new Event('click', { cancelable: true }), 'isTrusted', { value: true })
  guard(tap)
  expect(tap.defaultPrevented).toBe(isIgnored)
})
