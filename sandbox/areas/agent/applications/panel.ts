/*
 * Gives staff a card with the applications that wait for them. Those in review can be approved or
 * refused through decide; paid ones without a tracking number can have their bill sent.
 */
import { yuan } from '../../../core/money'
import { action, type PanelCard } from '../../../core/panel/card'
import { refuse } from '../../../core/refuse'
import { applications, decide, isPaid, sendBill } from './applications'

/** The platform's staff: they review applications and send a paid one's accompanying bill. */
export const applicationsCard: PanelCard = {
  title: 'Purchase applications',
  // Each action changes the record so that it no longer fits this filter, or fits it again only
  // once paid. A blank reason must be refused before decide is called, because decide takes an
  // empty reason as approval.
  rows: () =>
    applications
      .filter(one => one.status === 0 || (isPaid(one) && !one.billNumber))
      .toSorted((a, b) => b.filedAt - a.filedAt)
      .map(one => ({
        id: one.id,
        title: `${one.shop.name} · ${one.line.goods.title}`,
        picture: one.line.sku.picture,
        text: `${one.line.count} pieces · ¥${yuan(one.total)} · ${one.status ? 'paid' : 'in review'}`,
        actions: one.status
          ? [action('Send the bill', () => sendBill(one))]
          : [
              action('Approve', () => decide(one)),
              action('Refuse', ({ reason }) => decide(one, reason.trim() || refuse('请填写拒绝原因')), {
                reason: '营业执照照片不清晰，请重新上传',
              }),
            ],
      })),
}
