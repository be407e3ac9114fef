import type { Evaluation } from '@/areas/mall/goods/api'
import { pageOf, type Handlers } from '../../core/handlers'
import { table } from '../../core/tables'
import { isCommonPerson, people, picture, profileOf } from '../../core/people'
import { refuse } from '../../core/refuse'
import { dateOf, hour } from '../../core/time'
import { shopComments } from '../merchant/comments/seed'
import { goods, type Goods } from './goods'
import { departmentOf, shops } from './shops'

export interface EvaluationRow {
  id: number
  goods: number
  user: number
  at: number
  /** From 1 to 5. */
  star: number
  text: string
  pictures: string[]
  reply: string
  /** The merchant has reported it to the platform. */
  isReported?: boolean
}

/** Review texts by top-level category. `anyOpinions` covers the other categories. */
const opinions: Record<string, string[]> = {
  食品生鲜: [
    '很新鲜，打开箱子就闻到香味了，家里老人孩子都抢着吃。',
    '个头均匀，味道和小时候在外婆家吃的一样。',
    '第三次回购了，比菜市场的好，价格还便宜。',
  ],
  茶饮酒水: [
    '香气很足，泡了五六道还有味道，办公室同事都来讨。',
    '入口顺，一点不苦，晚上喝也睡得着。',
    '送长辈的，他说比他平时喝的好，已经让我再买两份。',
  ],
  服饰鞋包: [
    '尺码很准，按平时穿的买就行，上身比图片好看。',
    '走线细，没有线头，也没有异味。',
    '穿了一周才来评价，舒服，洗过一次没变形没掉色。',
  ],
  户外运动: [
    '周末带去苍山试了一天，很轻，也结实。',
    '做工扎实，收起来不占地方，后备箱一角就放下了。',
    '新手也会用，说明书写得明白。',
  ],
  数码文具: ['手感很好，细节用心，拿在手里就知道不便宜。', '给孩子买的生日礼物，他喜欢得不得了，天天在用。'],
}
const anyOpinions = [
  '和描述的一样，用了几天来评价，很满意。',
  '质量超出预期，摆在家里朋友来了都问链接。',
  '比实体店便宜，东西一点不差。',
]
const endings = [
  '包装很仔细，里三层外三层，一点没破损。',
  '物流也快，头天下单第三天就到了。',
  '客服有问必答，还教我怎么保存。',
  '会推荐给朋友。',
  '',
]
const replies = [
  '',
  '谢谢您的认可，欢迎常来。',
  '',
  '感谢您这么认真的评价！我们每一单都是当天挑选、当天打包，能得到您的喜欢比什么都开心。如果存放或使用上有任何问题，随时在客服里留言，我们看到会第一时间回复您。祝您和家人生活愉快，期待您再来小店逛逛。',
  '',
]

/** The number of reviews grows with sales; slow sellers have none. */
export const evaluations = table<EvaluationRow>('evaluations', () => {
  let id = 0
  const ofGoods = goods.all.flatMap((one, at) => {
    const department = departmentOf(one.category).name
    const texts = opinions[department] ?? anyOpinions
    const owner = shops.get(one.shop)!.owner
    const buyers = people.filter(
      person => isCommonPerson(person) && person.mobile && person.id !== owner && person.mode !== 'son',
    )
    return Array.from({ length: one.sold < 1000 ? 0 : Math.min(46, Math.ceil(one.sold / 450)) }, (_, i) => ({
      id: ++id,
      goods: one.id,
      user: buyers[(at + i) % buyers.length]!.id,
      at: Date.now() - (i * 31 + (at % 20)) * hour,
      star: i % 7 === 6 ? 4 : 5,
      text: texts[(at + i) % texts.length]! + endings[(at * 3 + i) % endings.length]!,
      pictures: i % 3 === 0 ? one.pictures.slice(0, 1 + (i % 4)) : [],
      reply: replies[(at + i) % replies.length]!,
    }))
  })
  return [...ofGoods, ...shopComments()]
})

/** The newest first. */
export const evaluationsOf = ({ id }: Pick<Goods, 'id'>) =>
  evaluations.filter(row => row.goods === Number(id)).toSorted((a, b) => b.at - a.at)

const row = (one: EvaluationRow, origin: string): Evaluation => ({
  id: one.id,
  user: profileOf(people.get(one.user)!, origin),
  show_at: dateOf(one.at),
  content: one.text,
  images: one.pictures.map(path => picture(path, origin)),
  shop_reply: one.reply,
})

export const goodsEvaluations = {
  'goods/commentHot': ({ goods_id }, { origin }) =>
    pageOf(
      evaluationsOf({ id: Number(goods_id) }).map(one => row(one, origin)),
      '1',
      2,
    ),
  'goods/commentIndex': ({ goods_id, page, is_image }, { origin }) => {
    const all = evaluationsOf({ id: Number(goods_id) })
    const pictured = all.filter(({ pictures }) => pictures.length)
    const { data } = pageOf(is_image === '1' ? pictured : all, page)
    return { data: data.map(one => row(one, origin)), image_count: pictured.length }
  },
  'goods/commentShow': ({ id }, { origin }) => row(evaluations.get(id) ?? refuse('评论不存在'), origin),
} satisfies Partial<Handlers>
