import type { AuditStatus, ShopType } from '@/areas/merchant/api'
import type { Identity, Licences, ShopFacts, TypedIdentity } from '@/areas/merchant/onboarding/api'
import type { Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { area } from '../../../core/regions'
import { table } from '../../../core/tables'
import { cdnPath } from '../../../services/cdn'
import { stores } from '../../local/stores'
import { shops } from '../../mall/shops'
import { regionOf } from '../addresses'
import { profiles } from '../profiles'
import { merchantIdOf } from '../shops'

/** Its id becomes the shop's. Buyers see nothing of it until it is approved. */
export interface ShopApplication {
  id: number
  owner: number
  status: AuditStatus
  remark: string
  shop: ShopFacts
  identity: Identity
  licences: Licences
}

const art = 'zozive_daz/static/business'

const identityOf = (sp_name: string, sp_card_id: string): TypedIdentity => ({
  sp_name,
  sp_card_id,
  sp_card_positive: `${art}/front1.jpg`,
  sp_card_reverse: `${art}/behind1.jpg`,
})
const chensIdentity = () => identityOf('陈守义', '530000198001010000')

/** The identities that merchants have given, for their further applications. */
export const identities = table<TypedIdentity & { id: number; owner: number }>('merchant identities', () => [
  { id: 1, owner: 4, ...identityOf('杨岚', '530000199001010000') },
  { id: 2, owner: 5, ...chensIdentity() },
])

function seed(
  id: number,
  name: string,
  type: ShopType,
  emoji: string,
  more: Partial<ShopApplication>,
): ShopApplication {
  const { province, city, district } = regionOf(area('大理市'))
  return {
    id,
    owner: 5,
    status: 0,
    remark: '',
    shop: {
      shop_type: type,
      shop_name: name,
      shop_category: [type === 1 ? 4 : 2],
      area_ids: [province, city, district],
      dtl_address: '云南省大理市下关街道建设路52号',
      shop_lat: 25.6941,
      shop_lan: 100.1609,
      dtl_contact_name: '陈守义',
      dtl_tell: '13800000005',
      dtl_headimage: `pic/${emoji}.png`,
      dtl_cover_photo: `${art}/shop1.jpg`,
      inviter_name: '周小满',
      inviter_mobile: '13800000003',
      dtl_opentime_start: '08:30',
      dtl_opentime_end: '20:00',
    },
    identity: { sp_source: 1, ...chensIdentity() },
    licences: { dtl_business_license: `${art}/yyzz1.jpg`, dtl_business_certificate: `${art}/xkz1.jpg` },
    ...more,
  }
}

export const applications = table<ShopApplication>('shop applications', () => [
  seed(3, '陈掌柜杂货铺', 1, 'convenience-store', { status: 1 }),
  seed(9001, '陈掌柜老物件', 1, 'mantelpiece-clock', { identity: { sp_source: 2, sp_id: 2 } }),
  seed(9002, '陈掌柜凉茶铺', 2, 'cup-with-straw', { status: 2, remark: '营业执照照片模糊，请重新拍摄后提交' }),
])

/** The assistant whom an application names sees it among the other shops. */
export const isAssistant = (user: Person, { owner, shop }: ShopApplication) =>
  shop.inviter_mobile === user.mobile && owner !== merchantIdOf(user)

function checkUnderReview({ status }: ShopApplication) {
  if (status !== 0) refuse('该申请已审核')
}

export function reject(application: ShopApplication, remark: string) {
  checkUnderReview(application)
  Object.assign(application, { status: 2, remark })
}

/** Opens the shop, for buyers too. */
export function approve(application: ShopApplication) {
  checkUnderReview(application)
  const { id, owner, shop, identity } = application
  const { shop_type: type, dtl_address: address, dtl_tell: phone } = shop
  application.status = 1
  shops.add({ id, owner, type, name: shop.shop_name, picture: cdnPath(shop.dtl_headimage), star: '5.0' })
  profiles.add({ id, products: '', contact: shop.dtl_contact_name, phone, address })
  if (type === 2)
    stores.add({
      id,
      kind: 'base',
      category: Number(shop.shop_category[0]),
      position: { latitude: Number(shop.shop_lat), longitude: Number(shop.shop_lan) },
      address,
      phone,
      hours: [shop.dtl_opentime_start, shop.dtl_opentime_end],
      pictures: [cdnPath(shop.dtl_cover_photo)],
    })
  if (
    identity.sp_source === 1 &&
    !identities.find(one => one.owner === owner && one.sp_card_id === identity.sp_card_id)
  )
    identities.add({ ...identity, owner })
}
