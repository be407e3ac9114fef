import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, onTestFinished, test, vi } from 'vitest'
import { createApp } from 'vue'
import { groupByLetter } from '@/areas/merchant/addresses/indexedList'
import UniIndexedList from '@/areas/merchant/addresses/UniIndexedList.vue'

const options = groupByLetter([
  { id: 50, name: '重庆市', pinyin: 'C', lan: '106.5', lat: '29.5' },
  { id: 34, name: '安徽省', pinyin: 'A' },
  { id: 51, name: '成都市', pinyin: 'C', lan: 104.1, lat: 30.7 },
])

function mount(showSelect: boolean) {
  const onClick = vi.fn()
  const app = createApp(UniIndexedList, { options: [{ letter: 'B', data: [] }, ...options], showSelect, onClick })
  const where = document.body.appendChild(document.createElement('div'))
  app.mount(where)
  onTestFinished(() => {
    app.unmount()
    where.remove()
  })
  return async (name: string) => {
    await user.click(screen.getByText(name))
    return onClick.mock.lastCall![0]
  }
}

test('letters keep the order in which they first occur, and a tap reports the parts of its item', async () => {
  const tap = mount(false)
  expect(screen.getAllByRole('heading').map(({ textContent }) => textContent)).toEqual(['C', 'A'])
  expect(await tap('成都市')).toEqual({
    item: { key: 'C', name: '成都市', pid: '51', lan: '104.1', lat: '30.7', itemIndex: 2, checked: false },
    select: [],
  })
})

test('with showSelect, taps tick and untick rows across the sections', async () => {
  const tap = mount(true)
  await tap('安徽省')
  const { select } = await tap('重庆市')
  expect((await tap('安徽省')).select).toMatchObject([{ pid: '50' }])
  expect(select).toMatchObject([{ pid: '50' }, { pid: '34', checked: true }])
})
