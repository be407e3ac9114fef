/*
 * Builds the merchant's card of open refunds, with the buttons that each state allows. A click
 * goes through the balance check, where money is to be paid, and on to the state changes in
 * refunds.
 */
import { action, type Action, type PanelCard } from '../../../core/panel/card'
import { people } from '../../../core/people'
import { checkRefundCovered } from '../../merchant/balance'
import { shopOf } from '../orders'
import { agree, orderOf, payOut, refunds, reject, type Refund } from './refunds'
import { amountOf, describeState, linesOf, typeText } from './views'

function actionsFor(refund: Refund): Action[] {
  const refusal = action('Refuse', ({ reason }) => reject(refund, reason), { reason: '商品已使用，暂不支持退款' })
  // Agreeing to a money-only refund pays it out at once, so the check has to come before `agree`
  // as well as before `payOut`. It runs on the click, not when the card is drawn.
  const ifCovered = (decide: typeof agree) => () => {
    checkRefundCovered(refund)
    decide(refund)
  }
  if (refund.state === 1) return [action('Agree', ifCovered(agree)), refusal]
  // State 4 without a parcel offers only a refusal; the payout button appears once the buyer has
  // entered one.
  return refund.parcels.length ? [action('Refund', ifCovered(payOut)), refusal] : [refusal]
}

/** The refunds that a merchant has yet to decide on or to pay out. */
export const refundCard: PanelCard = {
  title: 'Refunds',
  rows: () =>
    refunds
      .filter(({ state }) => state === 1 || state === 4)
      .toSorted((a, b) => b.appliedAt - a.appliedAt)
      .map(refund => {
        const order = orderOf(refund)
        const { goods, sku } = linesOf(refund)[0]!
        const parties = `${people.get(order.user)!.nickname} → ${shopOf(order).name}`
        const wish = `${typeText(refund)} ¥${amountOf(order, refund.goods).money}`
        return {
          id: refund.id,
          title: goods.title,
          picture: sku.picture,
          text: [parties, wish, refund.reason, describeState(refund)[0]].join(' · '),
          actions: actionsFor(refund),
        }
      }),
}
