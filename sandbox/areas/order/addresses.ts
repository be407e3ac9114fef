import type { Address } from '@/common/address/api'
import { isMobile } from '../../core/fields'
import type { Handlers } from '../../core/handlers'
import { table } from '../../core/tables'
import type { Person } from '../../core/people'
import { refuse } from '../../core/refuse'
import { area, regionPath, regionsUnder } from '../../core/regions'
import { recognise } from './recognise'

interface Row {
  id: number
  user: number
  name: string
  phone: string
  /** A district code, or a city or province code where no more was given. */
  district: number
  street: string
  isDefault: boolean
}
const row = (id: number, user: number, name: string, phone: string, district: string, street: string): Row => ({
  id,
  user,
  name,
  phone,
  district: area(district),
  street,
  isDefault: id === user,
})

export const addresses = table<Row>('addresses', () => [
  row(1, 1, '周小满', '13800000001', '大理市', '下关街道苍山路88号海棠苑3栋201'),
  row(2, 2, '林鹿', '13800000002', '五华区', '翠湖南路12号'),
  row(3, 3, '周满仓', '13800000003', '剑川县', '沙溪镇寺登街5号'),
  row(4, 4, '阿岚', '13800000004', '大理市', '古城人民路210号'),
  row(5, 5, '陈掌柜', '13800000005', '大理市', '大理镇复兴路66号'),
  row(20, 1, '周爸爸', '13900000020', '武侯区', '桂溪街道天府大道中段1号2单元1508'),
  row(21, 1, '卓玛', '13900000021', '城关区', '八廓街道北京中路30号'),
  row(
    22,
    1,
    '周小满',
    '13800000001',
    '五华区',
    '翠湖南路67号翠湖宾馆旁文创园A座1203（工作日送到前台，周末请放快递柜）',
  ),
  row(23, 1, '外婆', '13900000023', '剑川县', '沙溪镇寺登街18号'),
  row(24, 1, '林鹿', '13800000002', '西湖区', '龙井路1号'),
  row(25, 1, '阿依古丽', '13900000025', '伊宁市', '喀赞其街道解放路6号'),
])

/** Province, city and district of a region code. Levels below the code's own are empty. */
const levels = (code: number) =>
  regionPath(code).map((name, i) => {
    const size = [10000, 100, 1][i]!
    return name ? { id: Math.floor(code / size) * size, name } : ''
  })
/** The most specific region among the ids sent. */
export function smallestRegion(...ids: (string | undefined)[]) {
  const code = Number(ids.findLast(id => Number(id) > 0))
  return regionPath(code)[0] ? code : refuse('请选择所在地区')
}

export function addressRecord(one: Row): Address {
  const names = regionPath(one.district).join('')
  const [province = 0, city = 0, district = 0] = levels(one.district).map(level => (level ? level.id : 0))
  return {
    id: one.id,
    name: one.name,
    phone: one.phone,
    address: names + one.street,
    raw_address: one.street,
    area_name: names,
    province,
    city,
    district,
    is_default: one.isDefault ? 1 : 0,
  }
}

const mine = (user: Person) =>
  addresses.filter(one => one.user === user.id).toSorted((a, b) => Number(b.isDefault) - Number(a.isDefault))
const own = (user: Person, id: string | undefined) =>
  mine(user).find(one => String(one.id) === id) ?? refuse('收货地址不存在')

/** The chosen address, or else the default one. Undefined when the user has none. */
export const deliverTo = (user: Person, id: string | undefined) =>
  id ? mine(user).find(one => String(one.id) === id) : mine(user)[0]

function setDefault(one: Row) {
  for (const other of addresses.filter(({ user }) => user === one.user)) other.isDefault = other === one
}

type Form = Record<'name' | 'phone' | 'province' | 'city' | 'district' | 'address' | 'is_default', string>
function parseForm({ name, phone, province, city, district, address, is_default }: Partial<Form>) {
  if (!name || !phone || !address) refuse('请填写完整的收货信息')
  if (!isMobile(phone!.trim())) refuse('手机号码格式错误')
  return {
    name: name!,
    phone: phone!.trim(),
    district: smallestRegion(province, city, district),
    street: address!,
    isDefault: is_default === '1',
  }
}

export const addressActions = {
  'cart/getAreaDatas': ({ pid, level }) => regionsUnder(pid, Number(level)),
  'cart/setUserArea': ({ user_province_id, user_city_id, user_district_id }, { user }) => {
    if (user.region) refuse('您已设置过区域，不可更改')
    const chain = levels(Number(user_district_id)).map(level => level && String(level.id))
    if (!chain[2] || chain.join() !== [user_province_id, user_city_id, user_district_id].join())
      refuse('请先选择省市区')
    user.region = Number(user_district_id)
    return null
  },
  'user_address/index': (_, { user }) => ({ list: mine(user).map(addressRecord) }),
  'user_address/setDefault': ({ id }, { user }) => {
    setDefault(own(user, id))
    return null
  },
  'user_address/delAddress': ({ id }, { user }) => {
    addresses.remove(own(user, id))
    return null
  },
  'user_address/store': (form, { user }) => {
    const added = addresses.add({ user: user.id, ...parseForm(form) })
    if (added.isDefault || mine(user).length === 1) setDefault(added)
    return null
  },
  'user_address/edit': ({ id, ...form }, { user }) => {
    const one = own(user, id)
    if (form.name !== undefined) {
      Object.assign(one, parseForm(form))
      if (one.isDefault) setDefault(one)
    }
    const { raw_address, area_name, ...rest } = addressRecord(one)
    return { address: { ...rest, address: raw_address, address_name: area_name } }
  },
  'common/addressParse': ({ content }) => {
    const { name, mobile, region, street } = recognise(content)
    if (!mobile && !region) refuse('未能识别地址信息')
    const [province = '', city = '', district = ''] = levels(region ?? 0)
    return { name, mobile, address: street, province, city, district }
  },
} satisfies Partial<Handlers>
