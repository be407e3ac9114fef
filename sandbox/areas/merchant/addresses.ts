import type { ShopAddress } from '@/areas/merchant/addresses/api'
import { isMobile } from '../../core/fields'
import { Envelope, type BusinessHandlers, type Texts } from '../../core/handlers'
import { refuse } from '../../core/refuse'
import { area, regionPath } from '../../core/regions'
import { table } from '../../core/tables'
import type { Shop } from '../mall/shops'
import { ownShop } from './shops'

type AddressRow = ShopAddress & { shop_id: number }

export function regionOf(district: number) {
  const [province_name, city_name, district_name] = regionPath(district)
  const [province, city] = [district - (district % 10000), district - (district % 100)]
  return { province, city, district, province_name, city_name, district_name }
}

const seeds = [
  [2, '阿岚', '13800000004', '大理市', '大理镇人民路128号', 1],
  [2, '茶仓 老杨', '13887201234', '凤庆县', '凤山镇滇红路6号 2号仓', 2],
  [1, '周小满', '13800000003', '洱源县', '茈碧湖镇小满农场', 1],
  [3, '陈掌柜', '13800000005', '大理市', '下关街道建设路52号', 1],
] as const

export const shopAddresses = table<AddressRow>('shop addresses', () =>
  seeds.map(([shop_id, name, phone, district, detail, is_default], index) => ({
    id: index + 1,
    shop_id,
    name,
    phone,
    address: regionPath(area(district)).join('') + detail,
    is_default,
    ...regionOf(area(district)),
  })),
)

const ownAddress = (shop: Shop, id: string) =>
  shopAddresses.find(row => row.shop_id === shop.id && String(row.id) === id) ?? refuse('地址不存在')

function typedAddress({ name, phone, district, is_default }: Texts<Omit<ShopAddress, 'id'>>) {
  if (!name?.trim()) refuse('请填写联系人')
  if (!isMobile(phone)) refuse('手机号格式不正确')
  const region = regionOf(Number(district))
  if (!region.district_name) refuse('请选择所在地区')
  return { name, phone, is_default: is_default === '1' ? 1 : 2, ...region } as const
}

/** A shop has one default address at most. */
function saved(row: AddressRow, msg: string) {
  if (row.is_default === 1)
    for (const other of shopAddresses.all) if (other.shop_id === row.shop_id && other !== row) other.is_default = 2
  return new Envelope<object>(null, { msg })
}

export const addressActions = {
  'shop_address/shopAddress': (sent, { user }) => {
    const shop = ownShop(user, sent.shop_id)
    const typed = typedAddress(sent)
    const address = regionPath(typed.district).join('') + sent.address
    return saved(shopAddresses.add({ ...typed, address, shop_id: shop.id }), '添加成功')
  },
  'shop_address/addressUpdate': (sent, { user }) => {
    const row = ownAddress(ownShop(user, sent.shop_id), sent.id)
    const { address, province_name, city_name, district_name } = sent
    return saved(
      Object.assign(row, typedAddress(sent), { address, province_name, city_name, district_name }),
      '修改成功',
    )
  },
  'shop_address/del': ({ id, shop_id }, { user }) => {
    shopAddresses.remove(ownAddress(ownShop(user, shop_id), id))
    return null
  },
  'shop_address/shopList': ({ shop_id }, { user }) => {
    const { id } = ownShop(user, shop_id)
    return shopAddresses.filter(row => row.shop_id === id).toSorted((a, b) => a.is_default - b.is_default)
  },
} satisfies Partial<BusinessHandlers>
