import type { ListReply } from '@/common/data/list'
import { useMoneyLog } from '@/common/money/log'
import type { LedgerQuery, LedgerRow } from '../api'

/** A log of a month or a year, for `<Ledger>`. */
export const useLedger = <Fields>(ask: (query: LedgerQuery) => Promise<ListReply<LedgerRow, Fields>>) =>
  useMoneyLog(({ date_value, ...fields }) => ask({ ...fields, date: date_value }), { format: 'sheet' })
