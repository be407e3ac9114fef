import { Envelope, type BusinessHandlers } from '../../core/handlers'
import { refuse } from '../../core/refuse'
import { day } from '../../core/time'
import { uploadedPath } from '../app/uploads'
import { stores } from '../local/stores'
import { profileOf } from './profiles'
import { checkShopName, ownShop } from './shops'

const changed = () => new Envelope<object>(null, { msg: '修改成功' })

export const settingsActions = {
  'shop/shopId': ({ shop_id }, { user }) => {
    const shop = ownShop(user, shop_id)
    const [profile, store] = [profileOf(shop), stores.get(shop.id)]
    return {
      shop_id: shop.id,
      shop_name: shop.name,
      dtl_headimage: shop.picture,
      dtl_industry: profile.products,
      dtl_address: (store ?? profile).address,
      dtl_contact_name: profile.contact,
      dtl_tell: profile.phone,
      shop_lat: store?.position?.latitude ?? '',
      shop_lan: store?.position?.longitude ?? '',
      dtl_opentime: store?.hours.join(' - ') ?? '',
    }
  },
  'shop/shopUpdate': (sent, { user }) => {
    const shop = ownShop(user, sent.shop_id)
    const store = stores.get(shop.id)
    if (!sent.dtl_contact_name?.trim()) refuse('请填写联系人')
    const [key = '0'] = Object.keys(JSON.parse(sent.dtl_headimage || '{}'))
    const icon = key === '0' ? shop.picture : uploadedPath(key, user)
    if (store) {
      const [, opens, closes] = /^(\d\d:\d\d) - (\d\d:\d\d)$/.exec(sent.dtl_opentime) ?? refuse('营业时间格式不正确')
      store.hours = [opens!, closes!]
      if (sent.shop_lat) store.position = { latitude: Number(sent.shop_lat), longitude: Number(sent.shop_lan) }
    }
    shop.picture = icon
    Object.assign(profileOf(shop), { products: sent.dtl_industry, contact: sent.dtl_contact_name })
    Object.assign(store ?? profileOf(shop), { address: sent.dtl_address })
    return changed()
  },
  'shop/updateShopName': ({ id, name }, { user }) => {
    const shop = ownShop(user, id)
    const profile = profileOf(shop)
    if (Date.now() - (profile.renamedAt ?? 0) < 30 * day) refuse('店铺名称每月仅可修改一次，请下个月再试')
    checkShopName(name)
    shop.name = name
    profile.renamedAt = Date.now()
    return changed()
  },
} satisfies Partial<BusinessHandlers>
