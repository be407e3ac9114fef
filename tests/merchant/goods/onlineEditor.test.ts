import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { checkForm, formOf } from '@/areas/merchant/goods/editor/form'
import { checkParameters, splitParameters } from '@/areas/merchant/goods/editor/parameters'
import { goods, goodsNamed } from '../../../sandbox/areas/mall/goods'
import { isAt } from '../../support/address'
import { pause, restartApp, settle } from '../../support/app'
import { holdUploads, photos } from '../../support/pictures'
import { declineSecondTry } from '../../support/steps'
import { inOnlineShop, nextShopCall } from '../backOffice'
import { fillIn } from '../shop/support'

const editor = 'manageGoods/addGoods?shopId=2'
const made = () => goods.filter(({ title }) => title.startsWith('新茶'))

async function fillNewGoods(...pictures: string[]) {
  const app = await inOnlineShop(editor)
  const { tap, type, press, see } = app
  app.answers.choose = photos(...pictures)
  await type('请输入商品标题', '新茶')
  await press('添加图片')
  await tap('从相册选择')
  await see(`主图（${pictures.length}/5）`)
  await tap('请选择类目')
  await press('其他好物', 'tab')
  await press('其他好物')
  await tap('请选择运费模板')
  await tap('小件运费')
  await tap('请输入参数')
  await type('请输入生产企业名称', '茶厂')
  await type('请输入产地', '大理')
  await tap('完成')
  await tap('请设置权益保障')
  for (const label of ['正品保障', '七天无理由退换']) await press(label, 'switch')
  await press('保存')
  await type('请输入商品价格', '20')
  await type('请输入业务合伙人价', '18')
  await type('请输入商品库存', '0')
  const { publish } = await import('@/kit/events')
  publish('gd_content', '<p>好茶</p>')
  return app
}

test('a new goods keeps all but its pictures when the phone ends the app behind its camera', async () => {
  await fillNewGoods()
  const { see, tap } = await restartApp()
  await see('小件运费')
  await see('主图（0/5）')
  await tap('立即发布')
  await see('请上传商品主图')
  expect(screen.getByPlaceholderText<HTMLInputElement>('请输入商品价格').value).toBe('20')
})

test('a changed price stays when the phone ends the app, beside the stock of now', async () => {
  const { type } = await inOnlineShop(`${editor}&gid=516`)
  await type('请输入商品价格', '66')
  goods.get(516)!.skus[0]!.stock = 7
  await (await restartApp()).see('立即发布')
  const shown = ['请输入商品价格', '请输入商品库存'].map(
    hint => screen.getByPlaceholderText<HTMLInputElement>(hint).value,
  )
  expect(shown).toEqual(['66', '7'])
})

test('a phone that ends the app for each photo loses nothing of what was entered in between', async () => {
  const kept = (text: string) => vi.waitFor(() => expect(localStorage.keptForms).toContain(text))
  const { type } = await inOnlineShop(editor)
  await type('请输入商品标题', '新茶')
  await kept('新茶')
  await (await restartApp()).type('请输入商品价格', '177')
  await kept('"price":"177"')
  await (await restartApp()).see('立即发布')
  expect(screen.getByPlaceholderText<HTMLInputElement>('请输入商品价格').value).toBe('177')

  const { tap, type: enter } = await restartApp('#/pages/business/manageGoods/specs?shopId=2')
  await tap('净重')
  await enter('请输入规格值', '250g')
  await tap('确定，设置价格与库存')
  await tap('250g')
  for (const hint of ['请输入价格', '请输入业务合伙人价', '请输入库存']) await enter(hint, '188')
  await tap('保存')
  await kept('"price":"188"')
  const priced = await restartApp()
  await priced.type('请输入规格值', '500g')
  await kept('500g')
  const again = await restartApp()
  await again.see('￥188')
}, 30_000)

test('what is described and priced while the phone ends the app behind its camera reaches the goods', async () => {
  const kept = (text: string) => vi.waitFor(() => expect(localStorage.keptForms).toContain(text))
  const { tap, type } = await inOnlineShop(`${editor}&gid=502`)
  await type('请输入商品标题', '老月光白')
  await tap('已填写')
  const area = await screen.findByRole('textbox', { name: '开始输入...' })
  area.querySelector('h3')!.textContent = '山里的茶'
  await kept('山里的茶')

  const described = await restartApp(undefined, { keepsHistory: true })
  await described.see('山里的茶')
  await described.tap('保存')
  await described.see('立即发布')
  await described.tap('去设置')
  await described.tap('确定，设置价格与库存')
  await described.tap('三年陈')
  await described.type('请输入价格', '177')
  await described.tap('保存')
  await kept('"price":"177"')

  const priced = await restartApp(undefined, { keepsHistory: true })
  goods.get(502)!.skus[0]!.stock = 3 // sold meanwhile
  await priced.tap('完成')
  await priced.tap('立即发布')
  await priced.see('发布成功')
  const { title, description, skus } = goods.get(502)!
  expect(title).toBe('老月光白')
  expect(description).toContain('山里的茶')
  expect(skus.map(({ fullPrice }) => fullPrice)).toContain(17700)
  expect(skus[0]!.stock).toBe(3)
}, 30_000)

test('a new goods is sent once, with its pictures in the order of the grid', async () => {
  const { tap, see, sentTo } = await fillNewGoods('a', 'b', 'c')
  const upload = holdUploads()
  await tap('立即发布')
  for (const name of ['c', 'a', 'b']) (await upload(name)).pass()
  await see('发布成功')
  await user.click(await see('立即发布'))
  await settle()

  const [body, ...again] = sentTo('goods/add')
  expect(again).toEqual([])
  expect(body).toMatchObject({
    operate: 1,
    category_id: 9,
    g_template_id: 22,
    gd_attribute: [
      { name: '生产企业名称', val: '茶厂' },
      { name: '产地', val: '大理' },
    ],
    g_interests_protection: [1, 3],
    spec_str: '',
    spec_list: [{ key: '', price: '20', partner_price: '18', stock: '0', thumb: '' }],
  })
  const contents = made()[0]!.pictures.map(async path => (await fetch(`/files/${path}`)).text())
  expect(await Promise.all(contents)).toEqual(['a', 'b', 'c'])
})

test('a failed upload sends nothing and costs no field', async () => {
  const { tap, see, sentTo } = await fillNewGoods('a')
  const upload = holdUploads()
  await tap('保存')
  ;(await upload('a')).fail()
  await see('上传失败')
  expect(sentTo('goods/add')).toEqual([])
  await tap('保存')
  ;(await upload('a')).pass()
  await see('保存成功')
  expect(made()).toMatchObject([{ status: 5 }])
})

test('after a lost answer the list below shows the new goods, and the editor asks before it makes a second one', async () => {
  const { tap, see } = await fillNewGoods('a')
  const heard = vi.fn()
  ;(await import('@/kit/events')).listen('goodsEdit', heard)
  nextShopCall('goods/add', { does: 'http502' })
  await tap('保存')
  await see('网络异常，请检查网络')
  expect(heard.mock.calls).toEqual([[5]])
  await declineSecondTry('保存')
  expect(made()).toHaveLength(1)
})

test.each([
  ['one price', 501],
  ['a custom spec', 502],
  ['two specs', 505],
])('saving a goods with %s untouched changes nothing but its status', async (_, id) => {
  const { tap, see, sentTo } = await inOnlineShop(`${editor}&gid=${id}`)
  const { description: _text, ...before } = structuredClone(goods.get(id)!)
  await tap('立即发布')
  await see('发布成功')
  expect(goods.get(id)).toMatchObject({ ...before, status: 1 })
  expect(sentTo('goods/edit')[0]).not.toHaveProperty('operate')
})

test.each([
  ['one price', 501],
  ['specs', 505],
])('an edited title costs a goods with %s neither the sales nor the new price of the meantime', async (_, id) => {
  const { tap, type, see } = await inOnlineShop(`${editor}&gid=${id}`)
  await type('请输入商品标题', '新标题')
  const [sku] = goods.get(id)!.skus
  Object.assign(sku!, { stock: 30, fullPrice: 99900 })
  const skus = structuredClone(goods.get(id)!.skus)
  await tap('立即发布')
  await see('发布成功')
  expect(goods.get(id)).toMatchObject({ title: '新标题', skus })
})

test('after a lost answer, the editor puts back nothing that was sold since', async () => {
  const { tap, type, see } = await inOnlineShop(`${editor}&gid=501`)
  await type('请输入商品价格', '120') // the host writes "120.00"
  await type('请输入商品库存', '30')
  nextShopCall('goods/edit', { does: 'http502' })
  await tap('立即发布')
  await see('网络异常，请检查网络')
  await pause()
  goods.get(501)!.skus[0]!.stock -= 2
  await tap('立即发布')
  await see('发布成功')
  expect(goods.get(501)!.skus).toMatchObject([{ stock: 28, fullPrice: 12000 }])
})

test('a goods that did not load has no form, only a retry', async () => {
  const { tap, see, gone } = await inOnlineShop(`${editor}&gid=516`, () =>
    nextShopCall('goods/detail', { msg: '系统繁忙' }),
  )
  await see('系统繁忙')
  await gone('立即发布')
  await tap('重新加载')
  await see('驳回原因：酒类商品请补充食品经营许可证')
})

test('the first thing that is missing is named', () => {
  const form = formOf()
  const steps: [string, () => unknown][] = [
    ['请输入商品标题', () => (form.g_title = '茶')],
    ['请选择商品类目', () => (form.category_id = 1)],
    ['请选择运费模板', () => (form.g_template_id = 1)],
    ['请设置商品参数', () => form.gd_attribute.push({ name: 'a', val: 'b' })],
    ['请设置权益保障', () => form.g_interests_protection.push(1)],
    ['请输入商品价格', () => (form.single.price = '0')],
    ['请输入业务合伙人价', () => (form.single.memberPrice = '0')],
    ['请输入商品库存', () => (form.single.stock = '0')],
    ['请输入商品详情', () => (form.isSpecs = true)],
    ['请设置商品规格', () => {}],
  ]
  expect(checkForm(form, 0)).toBe('请上传商品主图')
  for (const [message, mend] of steps) {
    expect(checkForm(form, 1)).toBe(message)
    mend()
  }
})

test.each([
  ['', [], '请填写生产企业名称'],
  ['茶厂', [{ name: '年份', val: '' }], '请填写完整自定义参数'],
  ['茶厂', [{ name: '品牌', val: '阿岚' }], '品牌参数重复'],
])('the parameters "%s" and %o are refused with %s', (maker, attribute3, message) => {
  expect(checkParameters({ ...splitParameters([{ name: '生产企业名称', val: maker }]), attribute3 })).toBe(message)
})

test('a value that is added to a custom spec costs no price, and the old combinations keep their ids', async () => {
  const app = await inOnlineShop(`${editor}&gid=502`)
  const { tap, type, press, see } = app
  const before = structuredClone(goodsNamed('月光白').skus)
  await tap('去设置')
  await tap('添加规格值')
  await tap('确定，设置价格与库存')
  await see('请填写完整规格值')
  await fillIn('年份3', '五年,陈')
  await tap('确定，设置价格与库存')
  await see('请勿输入特殊字符')
  await fillIn('年份3', '五年陈')
  await tap('确定，设置价格与库存')
  await tap('完成')
  await see('请填写正确的售卖价')

  await tap('五年陈')
  await type('请输入价格', '138')
  await type('请输入业务合伙人价', '120')
  await type('请输入库存', '-1')
  await tap('保存')
  await see('请填写正确的库存')
  await type('请输入库存', '0')
  await tap('保存')
  await tap('完成')
  await see('请上传规格图片')
  app.answers.choose = photos('aged')
  await press('五年陈的图片')
  await tap('从相册选择')
  await app.gone('添加照片')
  await tap('完成')
  await isAt(`business/${editor}&gid=502`)
  await tap('立即发布')
  await see('发布成功')
  expect(goodsNamed('月光白').skus).toMatchObject([...before, { fullPrice: 13800, price: 12000, stock: 0 }])
})

test('a listed spec that the goods name differently stays one spec, and its combinations keep their prices', async () => {
  const { tap, see } = await inOnlineShop(`${editor}&gid=505`)
  await tap('去设置')
  await tap('确定，设置价格与库存')
  await see('批量操作')
  const prices = screen.getAllByRole('listitem').map(row => row.querySelector('.price')!.textContent)
  expect(prices).toEqual(['￥108.00', '￥188.00', '￥136.00', '￥216.00'])
})

test('a batch prices only the selected combinations', async () => {
  const { tap, type, press, see } = await inOnlineShop('manageGoods/specs?shopId=2')
  await tap('添加自定义规格')
  await type('请输入自定义规格', '香:型')
  await tap('确定')
  await see('请勿输入特殊字符')
  await type('请输入自定义规格', '香型')
  await tap('确定')
  await press('香型')
  await fillIn('香型1', '兰')
  await tap('添加规格值')
  await fillIn('香型2', '蜜')
  await tap('确定，设置价格与库存')
  await tap('批量操作')
  await press('蜜', 'checkbox')
  await tap('设置价格库存')
  for (const hint of ['请输入价格', '请输入业务合伙人价', '请输入库存']) await type(hint, '8')
  await tap('保存')
  await see('全选')
  expect(screen.getAllByRole('listitem').map(row => row.querySelector('.price')!.textContent)).toEqual(['-', '￥8'])
})
