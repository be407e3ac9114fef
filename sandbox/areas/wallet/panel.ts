/*
 * Provides two panel cards for steering the wallet by hand: one shows and changes everybody's
 * balances, the other decides on withdrawal requests. Both read the current records whenever their
 * rows are built, and change money through `changeBalance`, directly or by way of
 * `refuseWithdrawal`.
 */
import { action, type PanelCard } from '../../core/panel/card'
import { people } from '../../core/people'
import { changeBalance, balanceOf, yuan, type Currency } from '../../core/money'
import { refuse } from '../../core/refuse'
import { refuseWithdrawal, withdrawals } from './withdrawals'

const names: Record<string, Currency> = {
  能量余额: 'balance',
  能量收益: 'promotion',
  澄币: 'coin',
  积分: 'points',
  福包: 'lucky',
  分享佣金: 'commission',
}
/**
 * Points are whole numbers. Coins are kept in hundredths like money, but shown without the ¥.
 */
const inCents = (currency: Currency) => currency !== 'points'
const shown = (currency: Currency, amount: number) =>
  inCents(currency) ? `${currency === 'coin' ? '' : '¥'}${yuan(amount)}` : String(amount)

export const balancesCard: PanelCard = {
  title: 'Balances',
  rows: () =>
    people.all.map(person => ({
      id: person.id,
      title: person.nickname,
      picture: person.avatar,
      text: Object.entries(names)
        .map(([name, currency]) => `${name} ${shown(currency, balanceOf(person, currency))}`)
        .join(' · '),
      actions: [
        action(
          'Give',
          ({ amount, currency: name }) => {
            const currency = names[name]!
            // An input of 100 means 10000 cents of balance, but just 100 points.
            const given = Math.round(Number(amount) * (inCents(currency) ? 100 : 1))
            // Catches zero and also text that isn't a number, since `NaN` is falsy.
            if (!given) refuse('How much? A negative amount takes it away.')
            changeBalance(person, currency, given, 'Sandbox')
          },
          { amount: '100', currency: Object.keys(names) },
        ),
      ],
    })),
}

export const withdrawalsCard: PanelCard = {
  title: 'Withdrawals',
  // The money left the wallet with the request, so paying out merely changes the status, while
  // refusing gives it back. Decided requests offer no buttons, which keeps the card from returning
  // the money twice.
  rows: () =>
    withdrawals.all.toReversed().map(request => ({
      id: request.id,
      title: `${people.get(request.user)!.nickname}: ¥${yuan(request.cents)}`,
      text: `${request.account.company_name} · ${request.status}`,
      actions:
        request.status === 'waiting'
          ? [action('Pay out', () => (request.status = 'paid')), action('Refuse', () => refuseWithdrawal(request))]
          : [],
    })),
}
