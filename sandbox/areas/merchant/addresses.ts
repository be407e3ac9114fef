import type { ShopAddress } from '@/areas/merchant/addresses/api'
import type { BusinessHandlers } from '../../core/handlers'
import { area, regionPath } from '../../core/regions'
import { table } from '../../core/tables'
import { ownShop } from './shops'

type AddressRow = ShopAddress & { shop_id: number }

function regionOf(district: number) {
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

export const addressActions = {
  'shop_address/shopList': ({ shop_id }, { user }) => {
    const { id } = ownShop(user, shop_id)
    return shopAddresses.filter(row => row.shop_id === id).toSorted((a, b) => a.is_default - b.is_default)
  },
} satisfies Partial<BusinessHandlers>
