/*
 * Takes withdrawal requests and lists them together with those of the invented past. A request
 * takes the money from the wallet at once and waits; it then ends as paid, or as refused with the
 * money returned. The checks on typed amounts and accounts refuse bad input before any balance
 * changes.
 */
import type { BankAccount } from '@/common/money/withdrawal'
import { toCents } from '../../core/fields'
import { pageOf, type Handlers } from '../../core/handlers'
import { changeBalance, yuan } from '../../core/money'
import { people, type Person } from '../../core/people'
import { refuse } from '../../core/refuse'
import { byNewest } from '../../core/rows'
import { table } from '../../core/tables'
import { dateTime } from '../../core/time'
import { isPartner } from '../earnings/sales'
import { accountFacts, statementOf } from './history'

const sources = ['balance', 'promotion'] as const
const statusTexts = { waiting: '审核中', paid: '已打款', refused: '已驳回' }

export interface Withdrawal {
  id: number
  user: number
  source: (typeof sources)[number]
  /**
   * Positive, although the matching line in the statement is negative.
   */
  cents: number
  account: BankAccount
  at: number
  status: keyof typeof statusTexts
}
/** The requests since the sandbox started. Their money has left the wallet. */
export const withdrawals = table<Withdrawal>('withdrawals')

export function refuseWithdrawal(request: Withdrawal) {
  request.status = 'refused'
  // `isReturned` keeps this credit out of the income figures.
  changeBalance(people.get(request.user)!, request.source, request.cents, '提现驳回退回', { isReturned: true })
}

/** With those of the past months, newest first. */
function withdrawalsOf(user: Person) {
  // Past withdrawals are the lines that carry an `account`. The line written by a new request has
  // just `facts`, so that request isn't listed twice.
  const earlier = sources.flatMap(source =>
    statementOf(user, source).flatMap(({ id, amount, account, at }): Withdrawal[] =>
      account ? [{ id, user: user.id, source, cents: -amount, account, at, status: 'paid' }] : [],
    ),
  )
  return [...withdrawals.filter(request => request.user === user.id), ...earlier].sort(byNewest)
}

/** The cents of an amount that the user typed. */
export function typedAmount(text: string) {
  // "12", "12.3" and "12.30" pass; "12.345", ".5" and "-1" don't.
  if (!/^\d+(\.\d{1,2})?$/.test(text)) refuse('金额最多保留两位小数')
  return toCents(text) || refuse('金额必须大于0')
}

export function typedAccount({ company_name, open_bank, bank_no, role }: BankAccount) {
  // Copies the four known fields, so anything else sent along isn't stored. A field that is absent
  // or blank fails the check below.
  const account = { company_name, open_bank, bank_no, role }
  return Object.values(account).every(field => field?.trim()) ? account : refuse('请填写完整的账户信息')
}

/**
 * The number ends in the id, padded to six digits: 7 becomes 000007, while a past id such as
 * 800012 already fills them.
 */
export const withdrawalRow = ({ id, cents, account, at, status }: Omit<Withdrawal, 'user' | 'source'>) => ({
  order_no: `TX${dateTime(at).slice(2, 10).replaceAll('-', '')}${String(id).padStart(6, '0')}`,
  company_name: account.company_name,
  amount_text: `¥${yuan(cents)}`,
  status_text: statusTexts[status],
  show_at: dateTime(at),
})

export const withdrawalActions = {
  'withdraw/getHistoryInfo': ({ keyword }, { user }) =>
    withdrawalsOf(user).find(({ account }) => !keyword || account.company_name === keyword.trim())?.account ?? null,
  'withdraw/submit': ({ source: named, amount, ...typed }, { user }) => {
    const source = sources.find(source => source === named) ?? refuse('提现类型错误')
    // Withdrawing from the balance is open to everyone; the income requires a partner.
    if (source === 'promotion' && !isPartner(user)) refuse('您还不是业务合伙人')
    const account = typedAccount(typed)
    const cents = typedAmount(amount)
    // The money is taken before the request is recorded, so an error thrown here leaves no request
    // behind.
    changeBalance(user, source, -cents, '提现', { facts: accountFacts(account) })
    withdrawals.add({ user: user.id, source, cents, account, at: Date.now(), status: 'waiting' })
    return null
  },
  'withdraw/logIndex': ({ page, source }, { user }) =>
    pageOf(
      withdrawalsOf(user)
        .filter(request => !source || request.source === source)
        .map(withdrawalRow),
      page,
    ),
} satisfies Partial<Handlers>
