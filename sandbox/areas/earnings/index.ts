import { company } from './company/actions'
import { dividendReport } from './dividends/report'
import { dividendWithdrawal } from './dividends/withdrawal'
import { honour } from './honour/actions'
import { stock } from './stock/actions'

export const earnings = { ...company, ...dividendReport, ...dividendWithdrawal, ...honour, ...stock }
