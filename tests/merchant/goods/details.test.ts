/*
 * Tests the small pages on which a store describes its goods: keywords, rules, parameters, detail
 * groups and guarantees. They get their starting values from the query, which `json` encodes, or
 * from the storage. A result is handed back as an event or written to the storage, so the tests
 * listen or read `stored` after the save.
 */
import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { isShown } from '../../support/app'
import { inStore } from '../backOffice'
import { openInOnlineShop } from '../shop/support'
import { stored } from './steps'
import { isOn } from './storeEditorSteps'

const json = (value: unknown) => encodeURIComponent(JSON.stringify(value))

test('there are at most five keywords of ten characters, each stored with a blank', async () => {
  // Each plus is a blank, so the query reads "a b  c d " and gives four words; the double blank
  // adds none.
  const { tap, type, see } = await inStore('templete/keyWord?g_keywords=a+b++c+d+')
  await type('请输入', '一二三四五六七八九十多')
  // The first tap adds the fifth word, cut from eleven characters to ten. The second finds the
  // field empty, which is reported before the limit of five.
  await tap('添加')
  await tap('添加')
  await see('请输入内容')
  await type('请输入', 'f')
  await tap('添加')
  await see('关键词最多添加五个！')
  await tap('完成')
  expect(stored('keyword')).toBe('a b c d 一二三四五六七八九十 ')
})

/**
 * Its empty `num` makes the line incomplete. The row with an empty `class_name` uses it too, and
 * shows that the name is checked first.
 */
const line = { name: '茶', num: '', price: '5' }
test.each([
  [`userRules?sg_service_rule=${json([{ brand_name: '预约', brand_val: '' }])}`, '保存', '标题或内容不能为空'],
  [`infoDetail?idx=0&info=${json({ class_name: '', attribute: [line] })}`, '保存', '详情名称不能为空'],
  [`infoDetail?idx=0&info=${json({ class_name: '茶饮', attribute: [line] })}`, '保存', '明细不能为空'],
  ['parameterSet?parameterArr=[]', '添加', '参数不能为空'],
])('an empty text is refused (%#)', async (address, button, message) => {
  const { tap, see } = await inStore(`goodsManage/${address}`)
  await tap(button)
  await see(message)
  await isOn(address.split('?')[0]!)
})

test('a parameter that is typed but not added is not saved', async () => {
  const parameter = [{ title: '产地', content: '大理' }]
  const { tap, type } = await inStore(`goodsManage/parameterSet?parameterArr=${json(parameter)}`)
  const { listen } = await import('@/kit/events')
  const heard: unknown[] = []
  listen('parameter', payload => heard.push(payload))
  await type('品牌', '规格')
  await type('请输入', '250g')
  await tap('保存')
  expect(heard).toEqual([{ parameter }])
})

test('an edited group replaces only itself, and a double tap goes back one page', async () => {
  const groups = ['甲', '乙', '丙'].map(class_name => ({ class_name, attribute: [] }))
  const { tap, type, see } = await inStore(`goodsManage/info?sg_service_detail=${json(groups)}`)
  await tap('乙')
  await type('请输入名称', '丁')
  const save = screen.getAllByText('保存').find(isShown)!
  // Both clicks come before the page can leave. Going back twice would also close the list, and 丁
  // would not be seen there.
  save.click()
  save.click()
  await see('丁')
  await tap('保存')
  // Only the group at index 1 differs; its neighbours and their order stay.
  expect(stored('service_detail')).toEqual(groups.with(1, { class_name: '丁', attribute: [] }))
})

test('the details saved last win over the query', async () => {
  const { see, gone } = await openInOnlineShop(
    `goodsManage/info?sg_service_detail=${json([{ class_name: '旧的', attribute: [] }])}`,
    { stored: { service_detail: [{ class_name: '新的', attribute: [] }] } },
  )
  await see('新的')
  await gone('旧的')
})

test('the genuine guarantee always starts on, and can be switched off', async () => {
  const { tap, see } = await inStore('goodsManage/userPower?g_interests_protection=1')
  const { listen } = await import('@/kit/events')
  const heard: unknown[] = []
  listen('power', payload => heard.push(payload))
  // The query names guarantee 1 alone, yet this one is on as well. The click therefore switches it
  // off and leaves [1]; had it started off, the click would have added it.
  await user.click(await see('正品保障'))
  await tap('保存')
  expect(heard).toEqual([{ power: [1] }])
})
