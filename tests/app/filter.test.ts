import { expect, test, vi } from 'vitest'
import { watch } from 'vue'
import { useFilter } from '@/common/data/filter'
import { shown } from '@/kit/dialogs'

function dateFilter() {
  const filter = useFilter(
    { order: '', start: '', end: '' },
    { check: ({ start, end }) => end && !start && '请选择起始时间' },
  )
  const hasApplied = vi.fn<() => void>()
  watch(() => filter.applied, hasApplied, { flush: 'sync' })
  filter.open()
  filter.draft.order = 'asc'
  return { filter, hasApplied }
}

test('a draft that is not confirmed is never applied, and is gone at the next opening', () => {
  const { filter, hasApplied } = dateFilter()
  filter.isOpen = false
  expect(filter.applied.order).toBe('')
  filter.toggle()
  expect(filter.draft.order).toBe('')
  expect(hasApplied).not.toHaveBeenCalled()
})

test('a failed check applies nothing; a passed one applies everything, once', () => {
  const { filter, hasApplied } = dateFilter()
  filter.draft.end = '2026-05-01'
  filter.confirm()
  expect([shown.toast.text, filter.isOpen, filter.applied.order]).toEqual(['请选择起始时间', true, ''])

  filter.draft.start = '2026-04-01'
  filter.confirm()
  filter.confirm()
  filter.draft.order = 'desc'
  expect(filter.applied).toEqual({ order: 'asc', start: '2026-04-01', end: '2026-05-01' })
  expect(filter.isOpen).toBe(false)
  expect(hasApplied).toHaveBeenCalledOnce()
})
