import { action, type PanelCard } from '../../core/panel/card'
import { people } from '../../core/people'
import { changeBalance, balanceOf, yuan, type Currency } from '../../core/money'
import { refuse } from '../../core/refuse'

const names: Record<string, Currency> = { 能量余额: 'balance', 能量收益: 'promotion', 澄币: 'coin', 积分: 'points' }
const inCents = (purse: Currency) => purse === 'balance' || purse === 'promotion'
const shown = (purse: Currency, amount: number) => (inCents(purse) ? `¥${yuan(amount)}` : String(amount))

export const balancesCard: PanelCard = {
  title: 'Balances',
  rows: () =>
    people.all.map(person => ({
      id: person.id,
      title: person.nickname,
      picture: person.avatar,
      text: Object.entries(names)
        .map(([name, purse]) => `${name} ${shown(purse, balanceOf(person, purse))}`)
        .join(' · '),
      actions: [
        action(
          'Give',
          ({ amount, purse: name }) => {
            const purse = names[name]!
            const given = Math.round(Number(amount) * (inCents(purse) ? 100 : 1))
            if (!given) refuse('How much? A negative amount takes it away.')
            changeBalance(person, purse, given, 'Sandbox')
          },
          { amount: '100', purse: Object.keys(names) },
        ),
      ],
    })),
}
