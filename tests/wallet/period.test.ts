import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { periodAt, periodFields, periodLabel, type Period, type PeriodFormat } from '@/common/period'
import { openApp } from '../support/app'

const year: Period = { type: 'year', year: 2025 }
const month: Period = { type: 'month', year: 2025, month: 6 }
const days: Period = { type: 'day', start: '2025-06-01', end: '2025-06-18' }

test.each<[PeriodFormat, Period, string, string, string]>([
  ['filter', year, 'year', '2025', '2025年'],
  ['filter', month, 'month', '2025-6', '2025年6月'],
  ['filter', days, 'day', '2025-06-01,2025-06-18', '2025.06.01-2025.06.18'],
  ['chooser', month, 'month', '2025-06', '2025-06'],
  ['chooser', days, 'day', '2025-06-01,2025-06-18', '2025-06-01至2025-06-18'],
  ['stock', month, 'month', '2025-6', '2025-6'],
  ['stock', days, 'month', '2025-06-01,2025-06-18', '2025-06-01—2025-06-18'],
  ['stock', { ...year, year: 2023, lastYear: 2025 }, 'year', '2023,2025', '2023年—2025年'],
  ['stock', { ...year, lastYear: 2025 }, 'year', '2025', '2025年'],
])('the %s format writes %o for the host and the screen', (format, period, date_type, date_value, label) => {
  expect(periodFields(period, format)).toEqual({ date_type, date_value })
  expect(periodLabel(period, format)).toBe(label)
})

const page = '@/pages/default-page/default.vue'
afterEach(() => vi.doUnmock(page))

test('the date chooser keeps each mode’s value, and takes days only with an end', async () => {
  const period = ref<Period>(month)
  vi.doMock(page, async () => {
    const { default: PeriodPicker } = await import('@/components/pickers/PeriodPicker.vue')
    const onUpdate = (chosen: Period) => (period.value = chosen)
    const render = () =>
      h(PeriodPicker, { format: 'chooser', modelValue: period.value, 'onUpdate:modelValue': onUpdate })
    return { default: defineComponent({ render }) }
  })
  const { tap, see, press } = await openApp('#/pages/default-page/default')
  await tap('2025-06')
  await tap('按月选择')
  await tap('完成')
  await see('请选择结束日期')
  expect(period.value).toEqual(month)

  await tap('结束日期')
  await press('确认')
  await tap('按日选择')
  await see('2025')
  await tap('按年选择')
  await tap('按月选择')
  await tap('完成')
  expect(period.value).toEqual(periodAt('day'))
})
