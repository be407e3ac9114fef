import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { goods, skuName } from '../../../sandbox/areas/mall/goods'
import { startIn } from '../../../sandbox/areas/merchant/shops'
import { pause, restartApp, settle } from '../../support/app'
import { holdReply } from '../../support/holdReply'
import { holdUploads } from '../../support/pictures'
import { inOnlineShop, nextShopCall } from '../backOffice'
import { openInOnlineShop } from '../shop/support'
import {
  addPictures,
  card,
  chooseCategory,
  isOn,
  pickPhoto,
  skuTitles,
  submit,
  turnTo,
  type App,
} from './storeEditorSteps'

/** Fills a new online goods up to its SKUs, and opens their first page. */
async function startGoods(route: string) {
  const app = await inOnlineShop(`goodsManage/${route}`)
  await app.type('请输入商品名称', '春茶')
  await addPictures(app)
  await chooseCategory(app, '其他好物')
  await app.tap('运送方式')
  await app.tap('同城配送')
  await app.tap('运费')
  await app.tap('活动包邮')
  await app.press('多规格', 'switch')
  await app.tap('规格')
  return app
}

const fieldsOf = async (title: string) => (await card(title)).getAllByRole<HTMLInputElement>('textbox')

/** Types into a SKU's three fields in their order, and gives it a picture. */
async function fillSku(app: App, title: string, ...texts: string[]) {
  for (const [at, field] of (await fieldsOf(title)).entries()) await user.type(field, texts[at]!)
  await user.click((await card(title)).getByRole('button'))
  await pickPhoto(app, title)
}

const publishedSkus = () => {
  const one = goods.all.at(-1)!
  return one.skus.map(sku => [skuName({ goods: one, sku }), sku.fullPrice, sku.price, sku.stock])
}

describe('the builder', () => {
  async function addSpec(app: App, name: string) {
    await app.tap('添加规格+')
    await turnTo(name)
    await app.tap('确认')
  }
  async function addValue(app: App, spec: string, value: string) {
    await app.press(`选择${spec}`)
    await settle()
    await turnTo(value)
    await app.tap('确认')
  }

  const openWith = (stored: object) =>
    openInOnlineShop('goodsManage/goodsSpecifications', { stored: { ...startIn(2, 1), ...stored } })
  /** The saved state of one spec with this many priced values. */
  function oneSpec(count: number) {
    const values = Array.from({ length: count }, (_, at) => ({ id: at + 1, attr_value: `款${at + 1}` }))
    const entries = { g_price: '9', sku_member_discount: '8', g_goods_num: 0, gs_sku_thumb: 'pic/herb.png' }
    return {
      specMainList: [{ id: 1, attr_name: '规格' }],
      specOneList1: values,
      specList: values.map(({ id, attr_value }) => ({ gav_id: [id], sku_title: attr_value, ...entries })),
    }
  }

  test('addGoods publishes a goods with SKUs at the lowest of each price', async () => {
    const app = await startGoods('addGoods')
    await app.tap('保存')
    await app.see('请选择规格')
    await addSpec(app, '规格')
    await addValue(app, '规格', '袋装')
    await addSpec(app, '颜色')
    await app.press('选择颜色')
    await app.type('请输入要添加的规格值', '青')
    await app.tap('添加')
    await app.see('规格值添加成功')
    await app.see('青')
    await app.tap('确认')
    await addValue(app, '规格', '木盒装')
    expect(skuTitles()).toEqual(['袋装 青', '木盒装 青'])

    await fillSku(app, '袋装 青', '20', '12', '0')
    await app.tap('保存')
    await app.see('请填写售价')
    await fillSku(app, '木盒装 青', '15', '14', '5')
    await app.tap('保存')
    await app.tap('商品图文描述')
    await app.tap('确定')
    await submit(app)
    await app.see('添加成功')

    const key = expect.stringMatching(/./)
    expect(app.sentTo('goods/goodsAdd')).toMatchObject([
      { g_price: 15, g_member_discount: 12, g_spec_id_arr: [1, 2], sku_goods_img: [key, key], g_template_id: 26 },
    ])
    expect(publishedSkus()).toEqual([
      ['袋装 青', 2000, 1200, 0],
      ['木盒装 青', 1500, 1400, 5],
    ])
  })

  test('one spec keeps its entries through a change of values; a second one makes new rows, which keep theirs too', async () => {
    const app = await openWith(oneSpec(2))
    await addValue(app, '规格', '袋装')
    await addValue(app, '规格', '袋装')
    await app.see('请勿选择重复规格值')
    await app.press('删除款1')
    expect(skuTitles()).toEqual(['款2', '袋装'])
    expect((await fieldsOf('款2')).map(field => field.value)).toEqual(['9', '8', '0'])

    await app.press('删除袋装')
    await addSpec(app, '规格')
    await app.see('请勿选择相同规格')
    await addSpec(app, '净含量')
    await app.tap('保存')
    await app.see('请选择规格值')
    await addValue(app, '净含量', '250g')
    const blank = await fieldsOf('款2 250g')
    expect(blank.map(field => field.value)).toEqual(['', '', ''])
    await user.type(blank[0]!, '12')
    await addValue(app, '净含量', '500g')
    expect((await fieldsOf('款2 250g'))[0]!.value).toBe('12')

    await user.click((await card('规格')).getByText('删除'))
    await app.tap('确定')
    await vi.waitFor(() => expect(skuTitles()).toEqual(['250g', '500g']))
  })

  test('a 51st value stays a chip and gets no row', async () => {
    const app = await openWith(oneSpec(50))
    await addValue(app, '规格', '袋装')
    await app.see('规格值数量超过限制')
    expect(skuTitles()).toHaveLength(50)
    expect((await card('规格')).queryByText('袋装')).not.toBeNull()
  })

  test('a new picture whose upload fails during the save keeps the page open', async () => {
    const app = await openWith(oneSpec(1))
    const upload = holdUploads()
    await user.click((await card('款1')).getByRole('button'))
    await pickPhoto(app, 'new')
    const held = await upload('new')
    await app.tap('保存')
    held.fail()
    await app.see('上传失败')
    await settle()
    await isOn('goodsSpecifications')
  })

  test('a picture reaches its row although another value has made the rows anew meanwhile', async () => {
    const app = await openWith(oneSpec(1))
    await addSpec(app, '净含量')
    await addValue(app, '净含量', '250g')
    const upload = holdUploads()
    await user.click((await card('款1 250g')).getByRole('button'))
    await pickPhoto(app, 'new')
    const held = await upload('new')
    await addValue(app, '净含量', '500g')
    held.pass()
    await app.gone('加载中')
    const pictureOf = async (title: string) => (await card(title)).getByRole('button').querySelector('img')?.src
    await vi.waitFor(async () => expect(await pictureOf('款1 250g')).toContain('/uploads/'))
    expect(await pictureOf('款1 500g')).toBeUndefined()
  })

  test("a late reply doesn't fill another spec's wheel, and an empty wheel only closes", async () => {
    const app = await openWith(oneSpec(1))
    await addSpec(app, '颜色')
    const late = holdReply('goods/specificationsValListNew')
    await app.press('选择规格')
    await app.tap('取消')
    await app.press('选择颜色')
    await late.deliver()
    await app.tap('确认')
    await app.gone('选择规格值')
    expect(skuTitles()).toEqual(['款1'])
  })

  test('a goods that has SKUs shows its values, and only its entries can change', async () => {
    const app = await inOnlineShop('goodsManage/addGoods?g_id=505')
    const before = goods.get(505)!.skus.map(({ id }) => id)
    await app.see('去设置')
    await settle()
    await app.tap('规格')
    expect((await card('净含量')).getAllByText(/g$/).map(chip => chip.textContent)).toEqual(['500g', '250g'])
    expect(screen.queryAllByRole('button', { name: /^(删除$|删除\d|选择|添加规格)/ })).toEqual([])

    await user.type((await fieldsOf('袋装 250g'))[2]!, '{Control>}a{/Control}7')
    nextShopCall('ali_yun_img_upload/upload', { msg: '图片太大' })
    await user.click((await card('袋装 250g')).getByRole('button'))
    await pickPhoto(app, 'big')
    await app.see('上传失败')
    await app.tap('保存')
    await submit(app)
    await app.see('修改成功')
    expect(goods.get(505)!.skus.map(({ id }) => id)).toEqual(before)
    expect(goods.get(505)!.skus[0]).toMatchObject({ stock: 7, picture: expect.stringContaining('tin-of-citrus-tea') })
  })

  test('a stock entered after the phone has ended the app leaves the others as they are now', async () => {
    const app = await inOnlineShop('goodsManage/addGoods?g_id=505')
    await app.see('去设置')
    await settle()
    await app.tap('规格')
    await card('净含量')
    const restarted = await restartApp(undefined, { keepsHistory: true })
    await user.type((await fieldsOf('袋装 250g'))[2]!, '{Control>}a{/Control}7')
    goods.get(505)!.skus[1]!.stock = 1 // sold meanwhile
    await restarted.tap('保存')
    await submit(restarted)
    await restarted.see('修改成功')
    expect(
      goods
        .get(505)!
        .skus.slice(0, 2)
        .map(({ stock }) => stock),
    ).toEqual([7, 1])
  })
})

describe('the older flow', () => {
  async function chooseName(app: App, row: string, name: string) {
    await app.tap(row)
    await app.press(name, 'radio')
  }
  async function chooseValues(app: App, spec: string, ...values: string[]) {
    await isOn('Specifications')
    await app.tap(spec)
    for (const value of values) await app.tap(value)
    await app.tap('保存')
    await isOn('Specifications')
  }

  test('publishGoods publishes the SKUs of the pairs as they are at the end, each with its picture', async () => {
    const app = await startGoods('publishGoods')
    await chooseName(app, '规格名称1', '规格')
    await app.tap('下一步')
    await app.see('请先选择规格')
    await chooseName(app, '规格名称2', '规格')
    await app.tap('下一步')
    await app.see('规格名称不能一致')
    await chooseName(app, '规格名称2', '净含量')
    await app.tap('下一步')
    await app.tap('保存')
    await app.see('请设置规格')
    await chooseValues(app, '规格', '袋装')
    await app.tap('保存')
    await app.see('请设置净含量')
    await chooseValues(app, '净含量', '250g', '500g')

    await app.tap('规格明细')
    await fillSku(app, '袋装 500g', '30', '3', '28')
    app.back()
    await app.tap('继续填写')
    await fillSku(app, '袋装 250g', '9.5', '0', '9.9')
    await app.tap('保存')
    await app.see('会员价不能大于原价')
    await user.type((await fieldsOf('袋装 250g'))[2]!, '9')
    await app.tap('保存')

    // 500g goes, a new value comes: 250g keeps what was entered, also its picture's key.
    await isOn('Specifications')
    await app.tap('净含量')
    await app.type('请输入', '1kg')
    await app.tap('添加')
    await app.tap('1kg')
    await app.tap('250g')
    await app.tap('保存')
    await isOn('Specifications')
    await app.tap('保存')
    await app.see('请设置规格明细')
    await app.tap('规格明细')
    await fillSku(app, '袋装 1kg', '55', '1', '50')
    await app.tap('保存')
    await isOn('Specifications')
    await app.tap('保存')
    await submit(app)
    await app.see('添加成功')

    expect(publishedSkus()).toEqual([
      ['袋装 1kg', 5500, 5000, 1],
      ['袋装 250g', 950, 900, 0],
    ])
    const key = expect.stringMatching(/./)
    expect(app.sentTo('goods/goodsAdd')).toMatchObject([{ g_spec_id_arr: ['1', '5'], sku_goods_img: [key, key] }])
  })

  test('a goods that has SKUs is locked, and its last page edits the stocks', async () => {
    const app = await inOnlineShop('goodsManage/publishGoods?g_id=505')
    await app.tap('规格')
    await app.tap('下一步')
    await app.see('木盒装')
    app.back()
    await app.tap('下一步')
    await app.see('木盒装')
    expect(await app.see('添加规格')).toHaveProperty('disabled', true)
    await app.tap('规格明细')
    expect((await fieldsOf('木盒装 500g')).map(field => field.disabled)).toEqual([true, false, true])
  })

  test('opened from the list, the stock editor sends the stocks alone and keeps them after a refusal', async () => {
    const app = await inOnlineShop('goodsManage/goodsManage', () => (goods.get(505)!.createdAt = Date.now()))
    const { skus } = goods.get(505)!
    await app.see('小青柑 250g')
    await user.click(screen.getAllByRole('button', { name: /更多/ })[0]!)
    await app.tap('改库存')
    const stock = (await fieldsOf('袋装 500g'))[1]!
    await user.clear(stock)
    await app.tap('保存')
    await app.see('请输入正确的库存')
    await user.type(stock, '3')
    await pause()
    await app.tap('保存')
    await isOn('goodsManage')

    expect(skus[1]!.stock).toBe(3)
    const sku = Object.fromEntries(skus.map(({ id, stock }, at) => [at, { id, sku_stock: String(stock) }]))
    expect(app.sentTo('goods/editInventory')[1]).toEqual({ goods_id: 505, sku })
    expect(localStorage.getItem('inventory')).toBeNull()
  })

  test('after a lost answer, the stock editor puts back nothing that was sold since', async () => {
    const app = await inOnlineShop('goodsManage/goodsManage', () => (goods.get(505)!.createdAt = Date.now()))
    await app.see('小青柑 250g')
    await user.click(screen.getAllByRole('button', { name: /更多/ })[0]!)
    await app.tap('改库存')
    const stock = (await fieldsOf('袋装 500g'))[1]!
    await user.clear(stock)
    await user.type(stock, '30')
    nextShopCall('goods/editInventory', { does: 'http502' })
    await app.tap('保存')
    await app.see('网络异常，请检查网络')
    const sold = goods.get(505)!.skus[1]!
    await pause()
    expect(sold.stock).toBe(30)
    sold.stock -= 2
    await app.tap('保存')
    await isOn('goodsManage')
    expect(sold.stock).toBe(28)
  })
})
