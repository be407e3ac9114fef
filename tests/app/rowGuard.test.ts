import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { useRowGuard } from '@/common/data/rowGuard'

beforeEach(() => void vi.useFakeTimers({ toFake: ['performance'] }))

/** True if the guard has swallowed a finger's tap. */
function ignores(guard: ReturnType<typeof useRowGuard>, index?: number) {
  const tap = Object.defineProperty(new Event('click', { cancelable: true }), 'isTrusted', { value: true })
  guard(tap, index)
  return tap.defaultPrevented
}
const settled = () => new Promise(done => setTimeout(done))

test.each([
  ['a row left the middle', [1, 3, 4], 0, true],
  ['a page was appended', [1, 2, 3, 4, 5], 0, false],
  ['the later pages left, and the rest stands still', [1, 2], 0, false],
  ['the later pages left, and the page scrolled back', [1, 2], 120, true],
])('when %s, the rows %j shifted by %i px: a tap is ignored: %s', async (_, after, shift, isIgnored) => {
  const ids = ref([1, 2, 3, 4])
  const top = vi.fn<() => number>().mockReturnValueOnce(0).mockReturnValue(shift)
  const guard = useRowGuard(() => ids.value.map(id => ({ id })), top)
  ids.value = after
  await settled()
  expect(ignores(guard)).toBe(isIgnored)
})

test('in a list that keeps moving, only the places that got another row within half a second ignore taps', async () => {
  const ids = ref(['a', 'b', 'c', 'd'])
  const guard = useRowGuard(() => ids.value)
  const ignored = () => [0, 1, 2, 3].filter(index => ignores(guard, index))
  ids.value = ['b', 'a', 'c', 'd']
  await settled()
  vi.advanceTimersByTime(300)
  ids.value = ['c', 'b', 'a', 'd']
  await settled()
  expect(ignored()).toEqual([0, 1, 2])
  vi.advanceTimersByTime(300)
  expect(ignored()).toEqual([0, 1, 2])
  vi.advanceTimersByTime(300)
  expect(ignored()).toEqual([])
})
