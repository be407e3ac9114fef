import { pageOf, type BusinessHandlers } from '../../core/handlers'
import { openBill, whenPaid, yuan } from '../../core/money'
import type { Person } from '../../core/people'
import { refuse } from '../../core/refuse'
import { dateTime } from '../../core/time'
import { shops, type Shop } from '../mall/shops'
import { typedAccount, typedAmount, withdrawalRow } from '../wallet/withdrawals'
import { changeShopBalance, movementsOf, shopBalance, transfers } from './balance'
import { ownShop } from './shops'

whenPaid.shopRecharge = (id, { amount }) =>
  changeShopBalance(shops.get(id)!, { kind: 'recharge', amount, why: '余额充值' })

/** Newest first. */
const withdrawalsOf = ({ id: shopId }: Shop) =>
  transfers.all
    .flatMap(({ id, shop, amount, at, request }) =>
      shop === shopId && request ? [{ id, cents: -amount, at, ...request }] : [],
    )
    .toReversed()

/** A sub-account sees the money but can't move it. */
function shopToPayFor(user: Person, id: string) {
  const shop = ownShop(user, id)
  return shop.owner === user.id ? shop : refuse('子账号没有该权限')
}

export const walletActions = {
  'shop_wallet/shopBalance': ({ shop_id }, { user }) => {
    const { available, frozen, income } = shopBalance(ownShop(user, shop_id))
    return { sfm_money_balance: yuan(available), sfm_money_freeze_money: yuan(frozen), sfm_money_all: yuan(income) }
  },
  'shop_wallet/record': ({ shop_id, page }, { user }) =>
    pageOf(
      movementsOf(ownShop(user, shop_id)).map(({ why, at, amount }) => ({
        sml_memo: why,
        sml_create_time: dateTime(at),
        sml_money: yuan(amount),
        sml_event: amount > 0 ? 4 : 2,
      })),
      page,
    ),
  'shop_wallet/recharge': ({ shop_id, amount, payment_type }, { user }) => {
    const { id } = shopToPayFor(user, shop_id)
    return openBill(user, typedAmount(amount), 'shopRecharge', id, payment_type === 'alipay' ? 'alipay' : 'wxpay')
  },
  'withdraw/getHistoryInfo': ({ shop_id, keyword }, { user }) =>
    withdrawalsOf(ownShop(user, shop_id)).find(({ account }) => !keyword || account.company_name === keyword.trim())
      ?.account ?? null,
  'withdraw/submit': ({ shop_id, amount, ...typed }, { user }) => {
    const shop = shopToPayFor(user, shop_id)
    const request = { account: typedAccount(typed), status: 'waiting' as const }
    changeShopBalance(shop, { kind: 'withdrawal', amount: -typedAmount(amount), why: '提现', request })
    return null
  },
  'withdraw/logIndex': ({ shop_id, page }, { user }) =>
    pageOf(withdrawalsOf(ownShop(user, shop_id)).map(withdrawalRow), page),
} satisfies Partial<BusinessHandlers>
