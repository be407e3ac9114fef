import type { ApplyField, ApplyType } from '@/areas/activity/signUp/api'
import { refuse } from '../../core/refuse'
import { table } from '../../core/tables'
import { seedGallery } from './gallery/seed'
import { seedOffer, type Offer, type OfferSeed } from './offers'

export interface Activity extends Offer {
  category: number
  fields: ApplyField[]
  /** How many seats one purchase may hold; 0: none are sold. */
  maxSeats: number
  /** The users who may check attendees in and change the gallery. */
  staff: number[]
  /** The gallery: CDN paths or full addresses. */
  images: string[]
  videos: string[]
  /** The custom form that follows the payment. */
  surveyId?: number
  /** The same person may sign up again. */
  allowsRepeat?: boolean
  isForPartners?: boolean
  hasPoints?: boolean
  hasTicket?: boolean
  /** Its attendees are listed under their service assistants. */
  hasGroups?: boolean
  hasNoCheckIn?: boolean
}

/** `type` 0: paid activities, 1: regional ones, 2: camps. */
export const categories = [
  { id: 1, type: 0, name: '周末同行', face: 'tent' },
  { id: 2, type: 0, name: '研习峰会', face: 'studio-microphone' },
  { id: 20, type: 1, name: '区域活动', face: 'round-pushpin' },
  { id: 21, type: 2, name: '百日训练营', face: 'trophy' },
  { id: 3, type: 0, name: '运动健康', face: 'running-shoe' },
  { id: 4, type: 0, name: '手作课堂', face: 'artist-palette' },
  { id: 5, type: 0, name: '亲子时光', face: 'kite' },
  { id: 6, type: 0, name: '公益同行', face: 'seedling' },
  { id: 22, type: 98, name: '区域例会', face: 'spiral-calendar' },
  { id: 23, type: 301, name: '商家登记', face: 'convenience-store' },
]

const labels: Record<ApplyType, [name: string, placeholder: string]> = {
  name: ['姓名', '请输入真实姓名'],
  gender: ['性别', ''],
  mobile: ['手机号', '请输入手机号'],
  idcard: ['身份证号', '用于购买活动保险'],
  docking_name: ['对接人', '请输入对接人姓名'],
  area: ['所在地区', '请选择省市区'],
  service_id: ['服务中心', ''],
  photo: ['证明照片', ''],
}
const allTypes = Object.keys(labels) as ApplyType[]

/** Every form has all fields; those that are neither required nor optional are hidden. */
const formWith = (required: ApplyType[], optional: ApplyType[] = []): ApplyField[] =>
  allTypes.map(type => ({
    type,
    name: labels[type][0],
    placeholder: labels[type][1],
    required: required.includes(type) ? 1 : 0,
    enable: [...required, ...optional].includes(type) ? 1 : 0,
  }))

const outings = Object.entries({
  苍山轻徒步: 'snow-capped-mountain',
  喜洲稻田骑行: 'bicycle',
  洱海落日野餐: 'basket',
  沙溪古镇慢游: 'camera',
  星空露营夜: 'milky-way',
  雨季采菌记: 'mushroom',
  青城山问茶: 'teapot',
  滇池观鸟半日: 'bird',
})

// prettier-ignore
const seeds = (): OfferSeed<Activity>[] => [
  { id: 1, name: '洱海生态廊道晨跑', tagline: '五公里，迎着日出跑', face: 'running-shoe', category: 3 },
  { id: 2, name: '白族扎染体验课', tagline: '带走一方自己染的蓝', face: 'yarn', category: 4, fee: 12800, fields: formWith(allTypes) },
  { id: 3, name: '澄岫年度创业峰会', tagline: '两天，十二位实干家', face: 'studio-microphone', category: 2, venue: 'kunming', fee: 88000, days: 2, capacity: 300, maxSeats: 10, allowsRepeat: true, hasPoints: true, fields: formWith(['name', 'gender', 'mobile', 'idcard', 'area'], ['docking_name', 'service_id']) },
  { id: 4, name: '春日风筝亲子会', tagline: '一起扎，一起放', face: 'kite', category: 5, fee: 6800, status: 2 },
  { id: 5, name: '门店经营研习班', tagline: '把一家小店做扎实', face: 'books', category: 2, venue: 'chengdu', fee: 36000, days: 3, status: 3, hasGroups: true, hasPoints: true },
  { id: 6, name: '洱海净滩公益行', tagline: '弯一次腰，清一片湖', face: 'water-wave', category: 6, status: 3 },
  { id: 7, name: '短视频实战沙龙', tagline: '一部手机拍好店', face: 'clapper-board', category: 2, venue: 'chengdu', fee: 19900, isMiniProgramOnly: true },
  { id: 8, name: '建水紫陶拉坯课', tagline: '从一团泥到一只杯', face: 'amphora', category: 4, fee: 15800, maxSeats: 3, payTypes: [] },
  { id: 9, name: '草坪瑜伽公开课', tagline: '零基础也能跟上', face: 'lotus', category: 3, maxSeats: 2, hasNoCheckIn: true, fields: formWith(['name'], ['mobile', 'idcard', 'area', 'photo']) },
  { id: 10, name: '新会员见面会', tagline: '认识身边的同路人', face: 'handshake', category: 2, fee: 990, maxSeats: 2, surveyId: 21 },
  { id: 11, name: '合伙人闭门会', tagline: '仅限业务合伙人', face: 'key', category: 2, venue: 'kunming', isForPartners: true },
  { id: 12, name: '云岭茶山一日采茶行', tagline: '含午餐与炒茶体验', face: 'teacup-without-handle', fee: 16800, inDays: 0, capacity: 200, maxSeats: 5, allowsRepeat: true, hasPoints: true, hasTicket: true, fields: formWith(['name', 'gender', 'mobile'], ['idcard', 'docking_name', 'area']) },
  { id: 13, name: '私房菌子宴', tagline: '一桌十人，仅余一席', face: 'pot-of-food', fee: 26800, capacity: 10, takenByOthers: 9, maxSeats: 2 },
  ...outings.map(([name, face], index): OfferSeed<Activity> => ({
    id: 14 + index, name, face, tagline: '周末，出去走走', fee: 4900 + index * 2000, maxSeats: 4, venue: index < 6 ? 'dali' : index === 6 ? 'chengdu' : 'kunming',
  })),
  { id: 22, name: '巍山古城寻味', tagline: '一根面，一座城', face: 'steaming-bowl', fee: 9900, status: 3 },
]

export const activities = table<Activity>('activities', () =>
  seeds().map(seed => ({
    category: 1,
    fields: formWith(['name', 'mobile']),
    maxSeats: 0,
    staff: [3, 4],
    ...seedGallery(seed.id),
    ...seedOffer('activity', seed),
  })),
)

export const findActivity = (id: string | number | undefined) => activities.get(id) ?? refuse('活动不存在')

export const serviceCentres = [
  { id: 1, name: '大理服务中心' },
  { id: 2, name: '昆明服务中心' },
  { id: 3, name: '成都服务中心' },
]
