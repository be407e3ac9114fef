/*
 * Keeps delivery addresses in one table for all people and answers the actions that list, add,
 * edit, delete and parse them. A row stores only the district code and the street; `record`
 * derives the region names and the codes above it for each reply. Handlers reach an existing row
 * through `own`, which looks only among the caller's rows, and form input passes `filled` before
 * it is stored.
 */
import type { Address } from '@/areas/order/address'
import type { Handlers } from '../host'
import { table } from '../memory'
import type { Person } from '../people'
import { refuse } from '../refuse'
import { area, regionPath, regionsUnder } from '../regions'

interface Row {
  id: number
  user: number
  name: string
  phone: string
  /**
   * The most exact region code that the form gave; it can be a city's or a province's.
   */
  district: number
  street: string
  isDefault: boolean
}
/**
 * Takes the district by name and stores its code. A seeded row is the default if its id equals its
 * user's: 1 to 5 are, 20 and 21 aren't.
 */
const row = (id: number, user: number, name: string, phone: string, district: string, street: string): Row => ({
  id,
  user,
  name,
  phone,
  district: area(district),
  street,
  isDefault: id === user,
})

const addresses = table<Row>('addresses', () => [
  row(1, 1, '周小满', '13800000001', '大理市', '下关街道苍山路88号海棠苑3栋201'),
  row(2, 2, '林鹿', '13800000002', '五华区', '翠湖南路12号'),
  row(3, 3, '周满仓', '13800000003', '剑川县', '沙溪镇寺登街5号'),
  row(4, 4, '阿岚', '13800000004', '大理市', '古城人民路210号'),
  row(5, 5, '陈掌柜', '13800000005', '大理市', '大理镇复兴路66号'),
  row(20, 1, '周爸爸', '13900000020', '武侯区', '桂溪街道天府大道中段1号2单元1508'),
  row(21, 1, '卓玛', '13900000021', '城关区', '八廓街道北京中路30号'),
])

/**
 * The codes nest by pairs of digits, so rounding down gives the levels above: 532901 yields city
 * 532900 and province 530000.
 */
export function record(one: Row): Address {
  const names = regionPath(one.district).join('')
  return {
    id: one.id,
    name: one.name,
    phone: one.phone,
    address: names + one.street,
    raw_address: one.street,
    area_name: names,
    province: Math.floor(one.district / 10000) * 10000,
    city: Math.floor(one.district / 100) * 100,
    district: one.district,
    is_default: one.isDefault ? 1 : 0,
  }
}

/**
 * The default comes first; the sort is stable, so the others keep the table's order. `deliverTo`
 * relies on this when no id is given.
 */
const mine = (user: Person) =>
  addresses.filter(one => one.user === user.id).toSorted((a, b) => Number(b.isDefault) - Number(a.isDefault))
/**
 * Somebody else's address is refused just as an unknown id is. The row returned is the stored one,
 * so changes to it stay.
 */
const own = (user: Person, id: string | undefined) =>
  mine(user).find(one => String(one.id) === id) ?? refuse('收货地址不存在')

/** The one that was chosen, else the first that fits; undefined: he has none. */
export const deliverTo = (user: Person, id: string | undefined) =>
  id ? mine(user).find(one => String(one.id) === id) : mine(user)[0]

/**
 * Compares by identity, so `one` must be the stored row: a copy would leave the user without a
 * default.
 */
function setDefault(one: Row) {
  for (const other of addresses.filter(({ user }) => user === one.user)) other.isDefault = other === one
}

type Form = Record<'name' | 'phone' | 'province' | 'city' | 'district' | 'address' | 'is_default', string>
function filled({ name, phone, province, city, district, address, is_default }: Partial<Form>) {
  if (!name || !phone || !address) refuse('请填写完整的收货信息')
  if (!/^1\d{10}$/.test(phone!.trim())) refuse('手机号码格式错误')
  // The first positive code wins, from district up to province. A missing field becomes NaN and an
  // empty one 0, and both are passed over.
  const code = [district, city, province].map(Number).find(id => id > 0) ?? refuse('请选择所在地区')
  return { name: name!, phone: phone!.trim(), district: code, street: address!, isDefault: is_default === '1' }
}

export const addressActions = {
  'cart/getAreaDatas': ({ pid, level }) => regionsUnder(pid, Number(level)),
  'cart/setUserArea': ({ user_district_id }, { user }) => {
    if (user.region) refuse('您已设置过区域，不可更改')
    // Index 2 is the third level, so a province or a city alone isn't enough. The choice is final,
    // as the check above shows.
    if (!regionPath(Number(user_district_id))[2]) refuse('请先选择省市区')
    user.region = Number(user_district_id)
    return null
  },
  'user_address/index': (_, { user }) => ({ list: mine(user).map(record) }),
  'user_address/setDefault': ({ id }, { user }) => {
    setDefault(own(user, id))
    return null
  },
  'user_address/delAddress': ({ id }, { user }) => {
    addresses.remove(own(user, id))
    return null
  },
  'user_address/store': (form, { user }) => {
    const added = addresses.add({ user: user.id, ...filled(form) })
    // The new row is already counted here, so a length of 1 means that it is the user's first
    // address, which becomes the default even if the form didn't ask for it.
    if (added.isDefault || mine(user).length === 1) setDefault(added)
    return null
  },
  'user_address/edit': ({ id, ...form }, { user }) => {
    const one = own(user, id)
    // Without a name the call only reads the address; with one, the whole form must be valid
    // before the row changes.
    if (form.name !== undefined) {
      Object.assign(one, filled(form))
      if (one.isDefault) setDefault(one)
    }
    // Here `address` is the street alone and the region names go into `address_name`, unlike in
    // the list, where `address` joins both.
    const { raw_address, area_name, ...rest } = record(one)
    return { address: { ...rest, address: raw_address, address_name: area_name } }
  },
  'common/addressParse': ({ content }) => {
    // Spaces and hyphens go first, so that "138 0000-0001" is found as 13800000001.
    const mobile = /1\d{10}/.exec(content.replace(/[\s-]/g, ''))?.[0] ?? ''
    const rest = content.replace(/1[\d\s-]{10,14}\d/, ' ')
    // Drops the ending of a region's name before the search, so that "大理" in the text also finds
    // 大理市.
    const level = (pid: string, depth: number) =>
      regionsUnder(pid, depth).find(({ name }) => rest.includes(name.replace(/(省|市|区|县|自治区)$/, '')))
    const province = level('', 1)
    // A province with a single city needs no city in the text: that one is taken.
    const city =
      province &&
      (level(String(province.id), 2) ?? regionsUnder(String(province.id), 2).find((_, __, all) => all.length === 1))
    const district = city && level(String(city.id), 3)
    const last = district ?? city ?? province ?? refuse('未能识别地址信息')
    // Starts at the most exact region found and skips its name and ending: "武侯区桂溪街道1号" leaves
    // "桂溪街道1号".
    const after = rest.slice(rest.indexOf(last.name.slice(0, 2)))
    const [, address = ''] = /^[^\s,，省市区县]*[省市区县]?([^\s,，]*)/.exec(after) ?? []
    // The first separate word of two to four Chinese characters that isn't the region found.
    const name =
      rest.split(/[\s,，;；:：]+/).find(word => /^[\u4e00-\u9fa5]{2,4}$/.test(word) && word !== last.name) ?? ''
    return { name, mobile, address, province: province ?? '', city: city ?? '', district: district ?? '' }
  },
} satisfies Partial<Handlers>
