import { hour } from '../../../core/time'
import { services } from '../../local/services'
import type { EvaluationRow } from '../../mall/evaluations'
import { goodsNamed } from '../../mall/goods'

const photos = ['teapot', 'teacup-without-handle', 'moon-cake', 'snow-capped-mountain', 'cherry-blossom']
const pictures = (count: number) => photos.slice(0, count).map(name => `pic/${name}.png`)

const visits = [
  [5, '二楼靠窗的位子能看见苍山，茶点也精致，坐了一下午。'],
  [5, '茶艺师讲得很细，第一次知道盖碗要这样拿。'],
  [4, '茶不错，周末人有点多，等了十几分钟。'],
  [3, '位置在巷子里，不太好找。'],
] as const

/** Comments on the shops of 13800000004: one with five pictures for the online shop, and two dozen for the store. */
export function shopComments(): EvaluationRow[] {
  const offers = services.filter(({ shop }) => shop === 7)
  const ofStore = Array.from({ length: 24 }, (_, i) => ({
    id: 8002 + i,
    goods: offers[i % 3]!.id,
    user: 2601 + (i % 4),
    at: Date.now() - (3 + i * 29) * hour,
    star: visits[i % 4]![0],
    text: visits[i % 4]![1],
    pictures: pictures([5, 2, 0][i % 3]!),
    reply: i % 4 === 2 ? '抱歉让您久等了，下次可以提前打电话留位。' : '',
  }))
  const text = '每只杯子的花都不一样，釉面很润，盖碗不烫手。包了三层，一点没磕到。'
  const teaSet = { goods: goodsNamed('盖碗茶具').id, user: 2602, at: Date.now() - 2 * hour, star: 5, text }
  return [{ id: 8001, ...teaSet, pictures: pictures(5), reply: '' }, ...ofStore]
}
