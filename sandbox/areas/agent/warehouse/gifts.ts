/*
 * Answers the requests for giving pieces to another person. The history reads past receivers from
 * the gift movements, and a new gift is checked for item, receiver and password before `give`
 * checks the count and books both sides.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { checkPayPassword, findPerson, people, picture } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { findMovements } from './search'
import { give, ownItem } from './stock'

export const giftRules = [
  '1. 自己进货的库存可以转赠，别人赠送的库存不能再次转赠。',
  '2. 转赠的商品立即进入对方的云仓；对方还没有云仓的，将自动开通。',
  '3. 转赠一经确认无法撤回，请先核对对方的账号。',
].join('\n')

export const giftActions = {
  'cloud_store/giveUserHistory': ({ cloud_store_id, page }, { user, origin }) => {
    // Movements come newest first and a Set keeps the order of insertion, so the latest receiver
    // leads.
    const receivers = new Set(
      findMovements(user, { cloud_store_id }, ['giftOut']).map(({ other }) => people.get(other)!),
    )
    const rows = [...receivers].map(({ id, nickname, avatar }) => ({
      id,
      nickname,
      avatar: avatar && picture(avatar, origin),
    }))
    return pageOf(rows, page)
  },
  'cloud_store/giving': (sent, { user }) => {
    const item = ownItem(user, sent)
    const receiver = findPerson(sent.receive_id)
    if (receiver.id === user.id) refuse('不能转赠给自己')
    checkPayPassword(user, sent.pay_password)
    // An empty count becomes 0 and a word NaN; `give` refuses both.
    give(user, item, Number(sent.goods_count), receiver)
    return null
  },
} satisfies Partial<Handlers>
