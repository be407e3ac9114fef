/*
 * Shows goods and services with status 1 in one list, each with its shop's name and first picture.
 * Approving or refusing changes the listing itself to status 4 or 3, so it drops out the next time
 * `rows` runs.
 */
import { action, type PanelCard } from '../../../core/panel/card'
import { services } from '../../local/services'
import { goods } from '../../mall/goods'
import { shops } from '../../mall/shops'
import { approveGoods, refuseGoods } from './review'

export const goodsReviewCard: PanelCard = {
  title: 'Goods under review',
  isFirst: true,
  rows: () =>
    [...goods.all, ...services.all]
      .filter(({ status }) => status === 1)
      .map(one => ({
        id: one.id,
        title: one.title,
        text: shops.get(one.shop)!.name,
        picture: one.pictures[0],
        actions: [
          action('Approve', () => approveGoods(one)),
          action('Refuse', ({ remark }) => refuseGoods(one, remark), { remark: '标题请写明净含量' }),
        ],
      })),
}
