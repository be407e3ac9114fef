/*
 * Builds share cards from a fixed list plus one made from the first item of the mall's goods. The
 * chat seeds wrap them in custom messages, with `source` as the message's data.
 */
import type { ShareCard } from '@/common/share'
import { onCdn } from '../../../services/chat/elements'
import { goods } from '../../mall/goods'

const motto = '美好事物，都分享给您'
/**
 * The contract card carries this JSON string in its `intro`, where the other cards have words.
 */
const contract = JSON.stringify({ sid: 1402, ts: 1_780_000_000, source: '', aid: '', name: '', fid: '' })

/** source, title, intro, picture, id */
const cards: [string, string, string, string, string?][] = [
  ['live', '春茶开汤，边喝边聊', motto, 'teapot'],
  ['history', '回放：苍山脚下采茶记', motto, 'herb'],
  ['booking', '周五晚八点，菌子上新', motto, 'mushroom'],
  ['video', '洱海日落三十秒', '短视频', 'sunset'],
  ['train', '新商业成长营第六期', 'vizivor', 'camping'],
  ['report', '云岭茶山一日采茶行', '社群活动', 'national-park'],
  ['spread', '古城周末市集招募摊主', '地推互助', 'circus-tent'],
  ['community', '澄岫社群', '澄岫社群', 'house-with-garden', ''],
  ['classIntegral', '新商业研读班积分', '新商业研读班积分', 'graduation-cap', ''],
  ['partnerIntegral', '合伙人成长营积分', '合伙人成长营积分', 'handshake', ''],
  ['trainIntegral', 'vizivor积分', 'vizivor积分', 'trophy', ''],
  ['story', '一家茶室的十年', '社群故事', 'teacup-without-handle'],
  ['noticeRich', '平台年度报告发布', '澄岫头条', 'newspaper'],
  ['noticeDetail', '一图看懂会员新权益', '澄岫头条', 'crown', '2'],
  ['book', '小店经营笔记', '一位店主写给同行的三十封信', 'green-book'],
  ['chapter', '第一章 开门之前', '一位店主写给同行的三十封信', 'open-book', '1,1001'],
  ['contract', '合伙人合作协议', contract, 'page-with-curl'],
]

/** A card of every source that conversations draw, goods last. */
export function shareCards(): ShareCard[] {
  // Needs at least one item in the goods, with at least one picture.
  const { id, title, pictures } = goods.all[0]!
  // The default id of '1' applies only where the tuple has no fifth entry. An empty string stays
  // empty, as on the community card and the three points cards. Each call builds new objects, so a
  // caller may change its cards without touching another's.
  return [
    ...cards.map(([source, title, intro, emoji, id = '1']) => ({
      source,
      title,
      intro,
      id,
      image: onCdn(`pic/${emoji}.png`),
      codeNew: '',
    })),
    { source: 'mall', title, intro: motto, id, image: onCdn(pictures[0]!), codeNew: '' },
  ]
}
