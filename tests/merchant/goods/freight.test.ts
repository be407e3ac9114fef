/*
 * Tests the freight templates of the online shop, from the draft behind the editors to the pages
 * themselves. The first tests load a draft with region groups, 2 for paid delivery and 3 for none,
 * and compare the bodies that `newerBody` and `olderBody` build from it. The others open the pages
 * against the sandbox host and check the requests and the host's templates. The two editors share
 * their templates but send different shapes, so a change to the draft concerns both.
 */
import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { newerBody, olderBody } from '@/areas/merchant/goods/freight/bodies'
import { createFreightDraft } from '@/areas/merchant/goods/freight/draft'
import { freightTemplates } from '../../../sandbox/areas/mall/freight'
import { goods } from '../../../sandbox/areas/mall/goods'
import { isAt } from '../../support/address'
import { settle } from '../../support/app'
import { inOnlineShop, nextShopCall } from '../backOffice'
import { fillIn, labelled } from '../shop/support'
import { declineSecondTry, tapOnCard } from '../../support/steps'
import { stored } from './steps'

const [north, middle, south] = ['北', '中', '南'].map((name, id) => ({ id, name }))
/**
 * The id doubles as the index into the three names: entry(1) is 中. `more` adds the fields of a
 * paid or a refused province.
 */
const entry = (id: number, more = {}) => ({ ftr_province_id: id, ftr_province_name: '北中南'[id]!, ...more })
const fees = { ftr_start_piece: 1, ftr_freight: '0', ftr_add_n: 1, ftr_add_n_price: '2' }
function draftOf(regions: Parameters<ReturnType<typeof createFreightDraft>['load']>[2]) {
  const draft = createFreightDraft()
  draft.load([north!, middle!, south!], '模板', regions)
  return draft
}

test('the newer body has the provinces in order with their own fields; one in both groups is refused', () => {
  // Group 2 comes unsorted, and province 1 is in both groups. The body sorts by province, keeps 1
  // only among the refused and drops each `ftr_id`.
  const draft = draftOf({
    2: [entry(2, { ...fees, ftr_id: 7 }), entry(0, fees), entry(1, fees)],
    3: [entry(1, { ftr_no_distribution: '其他', ftr_id: 8 })],
  })
  expect(newerBody(draft)).toEqual({
    ft_title: '模板',
    region_json_two: [entry(0, fees), entry(2, fees)],
    region_json_three: [entry(1, { ftr_no_distribution: '其他' })],
  })
  // South goes from paid to refused and gets the default reason; middle was refused and becomes
  // free. North stays paid, hence false, true, false.
  draft.toggleRefused(south!)
  draft.toggleRefused(middle!)
  expect(newerBody(draft).region_json_three).toEqual([entry(2, { ftr_no_distribution: '受台风等自然灾害影响' })])
  expect(draft.provinces.map(draft.isFree)).toEqual([false, true, false])
})

test('the older body keeps order and fields, and prepares the refused entries of a change', () => {
  const draft = draftOf({ 2: [entry(2, { ...fees, ftr_id: 7 })] })
  draft.toggleFree(middle!)
  draft.toggleFree(north!)
  // The paid list follows the order of adding: south was loaded, then came middle and north. Index
  // 2 is therefore north.
  draft.refuse(draft.paid[2]!)
  const body = olderBody(draft, 5)
  // A loaded entry keeps its `ftr_id`, and a new paid one carries the title. A refused one gets
  // the template's id 5 and empty fields instead; its status is the number 3, where the paid one
  // has the text '2'.
  expect(body).toMatchObject({
    ftr_region_status: '2,3',
    region_json_two: [{ ftr_id: 7 }, entry(1, { ft_title: '模板', ftr_region_status: '2', ftr_freight: '' })],
    region_json_three: [entry(0, { ft_id: 5, ftr_id: '', ftr_create_time: '', ftr_region_status: 3 })],
  })
  expect(JSON.stringify(body.region_json_three)).not.toContain('ft_title')
  // The first call frees all provinces, which the body reports as status 1 without groups; the
  // next one makes all three paid.
  draft.toggleAll()
  expect(olderBody(draft).ftr_region_status).toBe(1)
  draft.toggleAll()
  expect(olderBody(draft)).toMatchObject({ ftr_region_status: '2', region_json_two: { length: 3 } })
})

test('before a save the draft takes over what somebody else has changed, and nothing that was edited here', () => {
  const refusal = { ftr_no_distribution: '其他' }
  const dearer = { ...fees, ftr_freight: '9' }
  const draft = draftOf({ 2: [entry(0, fees), entry(1, fees)] })
  draft.paid[0]!.ftr_freight = '9'
  // Only north's fee was edited here, so its '9' stays. Title, middle and south are taken from the
  // host's newer state.
  draft.catchUp('春茶', { 2: [entry(0, fees)], 3: [entry(1, refusal), entry(2, refusal)] })
  const saved = newerBody(draft)
  expect(saved).toEqual({
    ft_title: '春茶',
    region_json_two: [entry(0, dearer)],
    region_json_three: [entry(1, refusal), entry(2, refusal)],
  })
  // The save has arrived without an answer; what is set back now is an edit too.
  draft.paid[0]!.ftr_freight = '0'
  // The '0' equals the fee first loaded. Compared with that state alone it would look untouched
  // and give way to the saved '9', so the draft has to measure edits against what it has sent.
  draft.catchUp('春茶', { 2: saved.region_json_two, 3: saved.region_json_three })
  expect(newerBody(draft).region_json_two).toEqual([entry(0, fees)])
})

test('a template of the newer editor is checked, saved as arrays, and opens in the older one', async () => {
  const { tap, type, press, see, sentTo } = await inOnlineShop('manageGoods/freight?shopId=2')
  await tap('添加')
  await press('四川省')
  await see('已选择33个城市')
  await tap('保存')
  await see('请输入模板名称')
  await type('请输入', '春茶')
  await tap('保存')
  await see('请填写完整非包邮区域内容')
  // A fee of '0' counts as filled in; only an empty field is refused.
  for (const head of ['件内', '运费', '增加件', '续费']) await fillIn(`四川省${head}`, head === '运费' ? '0' : '2')
  await tap('选择城市')
  await press('西藏自治区')
  await press('保存')
  await press('其他', 'radio')
  await tap('全选')
  await see(/已填写的运费和不可配送区域将被清空/)
  // Declining must leave fees and refused provinces as they were, which the request below
  // confirms.
  await tap('取消')
  await tap('保存')
  await tapOnCard('春茶', /修改/)
  expect(sentTo('freight_template/add')).toMatchObject([
    { region_json_two: [{ ftr_freight: '0' }], region_json_three: [{ ftr_no_distribution: '其他' }] },
  ])

  const { ft_id } = stored('freightInfo')
  await isAt(`business/manageGoods/freightEdit?shopId=2&fid=${ft_id}`)
  const { openPage } = await import('@/kit/pages')
  // Opens the same template in the older editor, to show that it can read what the newer one
  // saved.
  await openPage('pages/business/storeManagement/editFreightTemplate', { title: '修改', ft_id })
  await see('确认修改')
  expect(labelled('四川省续费').value).toBe('2')
  expect(within(labelled('西藏自治区')).getByRole('radio', { checked: true }).textContent).toContain('其他')
})

test.each([
  ['manageGoods/freightEdit?shopId=2&fid=25', '保存', 'cart/getAreaDatas'],
  ['storeManagement/editFreightTemplate?title=修改&ft_id=25', '确认修改', 'freight_template/tdlList'],
])('%s offers no save before all is loaded, and then changes nothing by itself', async (page, save, failing) => {
  // The refusal is set before the page opens, so the first load fails and the save button has to
  // stay away until the reload.
  const { tap, see, gone, sentTo } = await inOnlineShop(page, () => nextShopCall(failing, {}))
  const provincesOf = () =>
    Object.values(freightTemplates.get(25)!.regions).map(group => group.map(one => one.ftr_province_id))
  const before = provincesOf()
  await see('没有加载出来')
  await gone(save)
  await tap('重新加载')
  await tap(save)
  await vi.waitFor(() => expect(sentTo('freight_template/update')).toHaveLength(1))
  await settle()
  // A change sends its regions as text, unlike the arrays of a newly added template.
  expect(sentTo('freight_template/update')[0]!.region_json_two).toBeTypeOf('string')
  expect(provincesOf()).toEqual(before)
})

test.each([
  ['manageGoods/freightEdit?shopId=2&fid=', '保存'],
  ['storeManagement/editFreightTemplate?title=添加', '确认添加'],
])('after a lost answer %s asks before it adds a second template', async (page, save) => {
  const { tap, type, see, sentTo } = await inOnlineShop(page)
  await type('请输入', '全国包邮')
  // The answer is a 502, so the page can't know whether the template was added. Declining the
  // question must leave the count at one.
  nextShopCall('freight_template/add', { does: 'http502' })
  await tap(save)
  await see('网络异常，请检查网络')
  await declineSecondTry(save)
  expect(sentTo('freight_template/add')).toHaveLength(1)
})

test('the older list deletes only what the host lets go, and a change leads to a list that chooses nothing', async () => {
  const { tap, see, gone } = await inOnlineShop('storeManagement/freightTemplate?g_id=g_id')
  // The title finds the card, and the delete button is looked for inside that card only, as each
  // has its own.
  const swipeAway = async (title: string) =>
    user.click(within((await see(title)).closest('.van-swipe-cell')!).getByText('删除'))
  await swipeAway('全国包邮')
  await see('该模板正在被商品使用')
  await swipeAway('活动包邮')
  await gone('活动包邮')
  await tapOnCard('全国包邮', /修改/)
  await screen.findByText('确认修改')
  expect(stored('editInfos')).toBeNull()
  await tap('确认修改')
  // The address has lost its `g_id`, so a tap in this list no longer picks a template for goods.
  await isAt('business/storeManagement/freightTemplate')
})

test('a tap on a template gives it to the goods, once', async () => {
  const { tap, see, sentTo } = await inOnlineShop('storeManagement/freightTemplate?g_id=506')
  await tap('小件运费')
  await see('修改成功')
  // A tap on another template after the success must send nothing: goods 506 keep template 22.
  await user.click(await see('活动包邮'))
  await settle()
  expect(sentTo('goods/editFreight')).toHaveLength(1)
  expect(goods.get(506)!.template).toBe(22)
})
