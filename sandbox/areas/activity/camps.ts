import { refuse } from '../../core/refuse'
import { table } from '../../core/tables'
import { seedOffer, type Offer, type OfferSeed } from './offers'

export interface Camp extends Offer {
  /** Their user ids. */
  coaches: number[]
  isForPartners?: boolean
  /** The opening day isn't settled yet. */
  isOpeningUnknown?: boolean
}

// prettier-ignore
const seeds: OfferSeed<Camp>[] = [
  { id: 1, name: '茶艺百日训练营', tagline: '从识茶到布席', face: 'teapot', fee: 39900, coaches: [4, 3] },
  { id: 2, name: '店长成长训练营', tagline: '一百天，带出一支队伍', face: 'trophy', fee: 19900, coaches: [5, 3, 4, 8], payTypes: ['wechat', 'alipay', 'balance', 'promotion'] },
  { id: 3, name: '晨读打卡训练营', tagline: '每天二十分钟', face: 'open-book', venue: 'chengdu', payTypes: [], isOpeningUnknown: true },
  { id: 4, name: '直播带货训练营', tagline: '小班带练，本期已满', face: 'video-camera', fee: 59900, capacity: 30, takenByOthers: 30, coaches: [2] },
  { id: 5, name: '合伙人领导力训练营', tagline: '面向业务合伙人', face: 'compass', venue: 'kunming', fee: 99900, isForPartners: true },
  { id: 6, name: '健康轻食训练营', tagline: '吃对一日三餐', face: 'green-salad', fee: 9900, isMiniProgramOnly: true },
  { id: 7, name: '公众表达训练营', tagline: '敢讲，也会讲', face: 'microphone', venue: 'kunming', fee: 29900, payTypes: [] },
  { id: 8, name: '手机摄影训练营', tagline: '把日子拍好看', face: 'camera', fee: 12900, status: 2, isOpeningUnknown: true },
  { id: 9, name: '首期社群运营训练营', tagline: '已圆满结营', face: 'graduation-cap', fee: 19900, status: 3, inDays: -130, coaches: [3], isOpeningUnknown: true },
]

export const camps = table<Camp>('camps', () =>
  seeds.map(seed => ({ coaches: [], ...seedOffer('camp', { days: 100, ...structuredClone(seed) }) })),
)

export const findCamp = (id: string | number | undefined) => camps.get(id) ?? refuse('训练营不存在')
