import { yuan } from '../../core/money'
import { action, type PanelCard } from '../../core/panel/card'
import { people } from '../../core/people'
import { shops } from '../mall/shops'
import { changeShopBalance, transfers } from './balance'
import { applications, approve, reject } from './onboarding/applications'

export const applicationsCard: PanelCard = {
  title: 'Shop applications',
  rows: () =>
    applications.all.toReversed().map(application => ({
      id: application.id,
      title: application.shop.shop_name,
      picture: application.shop.dtl_headimage,
      text: `${people.get(application.owner)!.nickname} · ${['under review', 'approved', 'refused'][application.status]}`,
      actions: application.status
        ? []
        : [
            action('Approve', () => approve(application)),
            action('Refuse', ({ remark }) => reject(application, remark), { remark: '门脸照片看不清招牌，请重新上传' }),
          ],
    })),
}

export const shopWithdrawalsCard: PanelCard = {
  title: 'Shop withdrawals',
  rows: () =>
    transfers.all.toReversed().flatMap(({ id, shop: shopId, amount, request }) => {
      if (request?.status !== 'waiting') return []
      const shop = shops.get(shopId)!
      const payBack = () => {
        request.status = 'refused'
        changeShopBalance(shop, { kind: 'withdrawal', amount: -amount, why: '提现驳回退回' })
      }
      return {
        id,
        title: `${shop.name}: ¥${yuan(-amount)}`,
        text: request.account.company_name,
        actions: [action('Pay out', () => (request.status = 'paid')), action('Refuse', payBack)],
      }
    }),
}
