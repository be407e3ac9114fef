import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { problemsIn } from '@/areas/order/address/form'
import type { Address } from '@/common/address/api'
import { addresses } from '../../sandbox/areas/order/addresses'
import { recognise } from '../../sandbox/areas/order/recognise'
import { regionPath } from '../../sandbox/core/regions'
import { isAt } from '../support/address'
import { openApp, shopper } from '../support/app'
import { holdReply } from '../support/holdReply'
import { loseReply, nextCall } from '../support/presets'

const newcomer = '13800000006'
const editor = '#/pages/template/address/add_address'
const value = (hint: string) => screen.getByPlaceholderText<HTMLInputElement>(hint).value

describe('the address book', () => {
  /** Opens the address book as a page that needs an address does. */
  async function pick(as: string) {
    const phone = await openApp('', { as })
    await phone.see('商城')
    const { pickAddress } = await import('@/common/address/pick')
    return { ...phone, picked: pickAddress() }
  }

  test('a double tap returns the address once', async () => {
    const { see, picked } = await pick(shopper)
    await user.dblClick(await see('周爸爸'))
    expect(await picked).toMatchObject({ id: 20, phone: '13900000020', district: 510107 })
    await see('商城')
    await isAt('#/')
  })

  test.each([
    [shopper, '周爸爸', undefined],
    [newcomer, '您还没有收货地址', { id: '' }],
  ])('%s leaves it without a choice', async (as, text, answer) => {
    const { see, back, picked } = await pick(as)
    await see(text)
    back()
    expect(await picked).toEqual(answer)
  })

  test('an address that was picked before counts as picked again once it is corrected or deleted there', async () => {
    const { see, back } = await openApp('', { as: shopper })
    await see('商城')
    const { pickAddress } = await import('@/common/address/pick')
    async function leaveAfter(change: () => unknown, shown: { id: number }) {
      const picked = pickAddress('order', shown)
      await see('周爸爸')
      change()
      back()
      return picked
    }
    const first = pickAddress()
    await user.click(await see('周爸爸'))
    const shown = (await first) as Address
    expect(await leaveAfter(() => {}, shown)).toBeUndefined()
    const row = addresses.get(20)!
    const corrected = await leaveAfter(() => (row.street = '天府大道中段2号'), shown)
    expect(corrected).toMatchObject({ id: 20, raw_address: '天府大道中段2号' })
    expect(await leaveAfter(() => addresses.remove(row), shown)).toEqual({ id: '' })
  })

  test('a long press offers to delete an address or make it the default', async () => {
    const { see, gone, tap, sentTo } = await openApp('#/pages/template/address/address', { as: shopper })
    const row = await see('周爸爸')
    await user.click(row)
    await user.pointer({ keys: '[MouseLeft>]', target: row })
    await tap('设为默认')
    await see('修改成功')
    expect(sentTo('user_address/setDefault')).toEqual([{ id: '20' }])
    await gone('设为默认')

    const card = (await see('外婆')).closest('article')!
    const showBar = () => user.click(card.querySelector('[aria-label=更多]')!)
    await showBar()
    await user.click((await see('删除地址')).parentElement!) // beside the two buttons
    await gone('删除地址')
    await showBar()
    await tap('删除地址')
    await see('删除成功')
    await gone('外婆')
    await isAt('#/pages/template/address/address')
  })
})

describe('the address editor', () => {
  const [name, phone, region, street] = ['请填写收货人姓名', '请填写收货人手机号', '省市区县、乡镇等', '街道、楼牌号等']

  test('reports missing fields, keeps the input when the reply is lost, and saves once', async () => {
    const { see, tap, type, net, sentTo } = await openApp('#/pages/template/address/address', { as: newcomer })
    await tap('添加收货地址')
    const steps: [string, () => unknown][] = [
      ['请输入姓名', () => type(name!, '小白')],
      ['手机号码格式错误', () => type(phone!, '138 0000-0006')],
      [
        '请先选择区域信息',
        async () => {
          for (const text of ['所在地区', '云南省', '大理白族自治州', '漾濞彝族自治县', '确定']) await tap(text)
        },
      ],
      ['请输入详细地址', () => type(street!, '苍山西镇博南路1号')],
    ]
    for (const [text, mend] of steps) {
      await tap('保存')
      await see(text)
      await mend()
    }
    net.down = true
    await tap('保存')
    await see('网络异常，请检查网络')
    expect([name, phone, region, street].map(hint => value(hint!))).toEqual([
      '小白',
      '13800000006',
      '云南省大理白族自治州漾濞彝族自治县',
      '苍山西镇博南路1号',
    ])
    net.down = false
    await user.dblClick(await see('保存'))
    await tap('再次提交')
    await see('云南省大理白族自治州漾濞彝族自治县苍山西镇博南路1号')
    expect(sentTo('user_address/store')).toEqual([
      expect.objectContaining({ province: '530000', city: '532900', district: '532922', is_default: '' }),
    ])
  })

  test.each([
    [' ', ' 13800000001 ', []],
    ['小白', '23800000001', ['手机号码格式错误']],
    ['', '1380000000', ['请输入姓名', '手机号码格式错误']],
  ])('"%s" with "%s" reports %j', (name, phone, texts) => {
    const form = {
      name,
      phone,
      province: 1,
      city: '',
      district: '',
      address: '1号',
      address_name: '',
      is_default: '' as const,
    }
    expect(problemsIn(form).map(({ text }) => text)).toEqual(texts)
  })

  test('a new phone number leaves the street that was corrected on another phone', async () => {
    const { see, tap, type } = await openApp('#/pages/template/address/address', { as: shopper })
    await user.click((await see('外婆')).closest('article')!.querySelector('[aria-label=编辑]')!)
    await type(phone!, '13900000099')
    const { request } = await import('@/config/request')
    const { data } = await request('user_address/edit', { id: 23 }, { method: 'GET', isReturn: 1 })
    await request('user_address/edit', { ...data.address, address: '沙溪镇寺登街99号' }, { isReturn: 1 })
    await tap('保存')
    await see('云南省大理白族自治州剑川县沙溪镇寺登街99号')
    await see('13900000099')
  })

  test('a save that succeeds takes the question about leaving with it', async () => {
    const { see, gone, tap, type, back } = await openApp('#/pages/template/address/address', { as: shopper })
    await user.click((await see('外婆')).closest('article')!.querySelector('[aria-label=编辑]')!)
    await type(street!, '沙溪镇')
    const saving = holdReply('user_address/edit')
    await tap('保存')
    back()
    await see('填写的内容不会保留，要离开吗？')
    await saving.deliver()
    await see('我的收货地址')
    await gone('填写的内容不会保留，要离开吗？')
  })

  test('a picked contact fills name and number; a denied permission changes nothing', async () => {
    const { tap, answers, asked } = await openApp(editor, { as: shopper })
    Object.assign(answers, { permissionState: 'undetermined', permission: 'denied' })
    await tap('通讯录')
    expect(asked.some(({ kind }) => kind === 'contact')).toBe(false)
    answers.permission = 'granted'
    answers.contact = { name: '隔壁木工老杨师傅', phones: ['+86 139-0000 0031', '0872-2120000'] }
    await tap('通讯录')
    await vi.waitFor(() => expect([value(name!), value(phone!)]).toEqual(['隔壁木工老杨师傅', '13900000031']))
  })

  test.each([
    ['云南省大理州 苍山路88号', ['周小满', '13800000001', '云南省大理白族自治州', '苍山路88号']],
    ['小白 云南省大理州 苍山路88号', ['小白', '13800000001', '云南省大理白族自治州', '苍山路88号']],
    ['13800000006', ['周小满', '13800000006', '', '苍山西镇']],
    [
      '小白 １３８０００００００６ 云南省大理州 苍山路８８号',
      ['小白', '13800000006', '云南省大理白族自治州', '苍山路88号'],
    ],
  ])('of the pasted text "%s" only what is recognised replaces anything', async (text, fields) => {
    const { see, tap, type } = await openApp(editor, { as: shopper })
    await type(name!, '周小满')
    await type(phone!, '13800000001')
    await type(street!, '苍山西镇')
    await tap('地址粘贴板')
    await user.paste(text)
    await tap('提交')
    await see('识别成功')
    expect([name, phone, region, street].map(hint => value(hint!))).toEqual(fields)
  })

  test('going back asks before discarding the input', async () => {
    const { see, gone, tap, type, back } = await openApp('#/pages/template/address/address', { as: shopper })
    await user.click((await see('外婆')).closest('article')!.querySelector('[aria-label=编辑]')!)
    await type(street!, '沙溪镇')
    back()
    await tap('继续填写')
    await gone('继续填写')
    expect(value(street!)).toBe('沙溪镇')
    back()
    await tap('离开')
    await see('我的收货地址')
  })
})

test.each([
  [
    '周小满 13800000001 云南省大理白族自治州大理市下关街道苍山路88号',
    '周小满',
    '13800000001',
    '大理市',
    '下关街道苍山路88号',
  ],
  [
    '收货人: 张三, 手机: 138-0000-0002, 地址: 四川省成都市武侯区天府大道1号',
    '张三',
    '13800000002',
    '武侯区',
    '天府大道1号',
  ],
  ['北京朝阳区建国路93号 8号楼 李雷 +86 139 0000 0003', '李雷', '13900000003', '朝阳区', '建国路93号 8号楼'],
  ['张三 鼓楼区中山路3号', '张三', '', undefined, '鼓楼区中山路3号'],
])('the host parses "%s"', (text, name, mobile, district, street) => {
  const { region, ...found } = recognise(text)
  expect({ ...found, district: regionPath(region ?? 0)[2] }).toEqual({ name, mobile, district, street })
})

describe('changing an order’s address', () => {
  const open = () => openApp('#/pages/template/address/orderAddressModify?id=1002', { as: shopper })
  const action = 'order_operate/addressUpdate'

  test('needs a choice, and sends the complete address', async () => {
    const { see, tap, sentTo } = await open()
    await tap('提交修改')
    await see('请选择要修改的地址')
    await tap('周爸爸')
    await tap('提交修改')
    await see('商城')
    expect(sentTo(action)).toEqual([
      {
        order_id: '1002',
        receive_name: '周爸爸',
        receive_phone: '13900000020',
        receive_address: '桂溪街道天府大道中段1号2单元1508',
        province_id: '510000',
        city_id: '510100',
        district_id: '510107',
      },
    ])
  })

  test('happens once: after a lost reply the page shows the order’s current address', async () => {
    const { see, tap } = await open()
    nextCall(action, { does: 'text' })
    await tap('外婆')
    await tap('提交修改')
    await see('网络异常，请检查网络')
    const old = (await see('原地址：')).parentElement!
    await vi.waitFor(() => expect(old.textContent).toContain('沙溪镇寺登街18号'))
    await tap('提交修改')
    await see('同个订单只能修改一次')
  })
})

test('a region is chosen level by level, asked once more by name, saved once, and accepted at the next tap', async () => {
  const { see, tap, sentTo } = await openApp('', { as: newcomer })
  await see('商城')
  const { requireRegion } = await import('@/areas/order/address/requireRegion')
  const first = requireRegion(0)
  await see('北京市 - 选择城市 - 选择区域')
  await tap('确定')
  await see('请先选择省市区')
  for (const text of ['云南省', '选择城市', '大理白族自治州', '选择区域', '漾濞彝族自治县']) await tap(text)
  await see('云南省 - 大理白族自治州 - 漾濞彝族自治县')
  await tap('确定')
  await see('云南省 - 大理白族自治州 - 漾濞彝族自治县 填写后不可更改')
  await tap('取消')
  await tap('确定')
  await user.dblClick(await see('确认'))
  expect(await first).toBe(false)
  expect(sentTo('cart/setUserArea')).toEqual([
    {
      user_province_id: '530000',
      user_province_info: '云南省',
      user_city_id: '532900',
      user_city_info: '大理白族自治州',
      user_district_id: '532922',
      user_district_info: '漾濞彝族自治县',
    },
  ])
  expect(await requireRegion(0)).toBe(true)
})

test('a region whose answer is lost is found at the host, and buying goes on', async () => {
  const { see, tap } = await openApp('', { as: newcomer })
  await see('商城')
  const { requireRegion } = await import('@/areas/order/address/requireRegion')
  const asked = requireRegion(0)
  for (const text of ['云南省', '选择城市', '大理白族自治州', '选择区域', '漾濞彝族自治县', '确定']) await tap(text)
  loseReply('cart/setUserArea')
  await tap('确认')
  expect(await asked).toBe(false)
  expect(await requireRegion(0)).toBe(true)
})
