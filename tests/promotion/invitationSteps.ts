import { openingBalances } from '../../sandbox/core/money'
import { owned } from '../support/balances'

/** Has a past in all three programmes. */
export const veteran = '13800000003'

/** By how many cents a user's energy balance has changed. */
export const gainOf = (id: number) => owned(id, 'balance') - openingBalances.balance

export const sentCards = ({ asked }: { asked: { kind: string; fields: unknown }[] }) =>
  asked.filter(({ kind }) => kind === 'wechatShare').map(({ fields }) => fields)
