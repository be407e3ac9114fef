import { toCents } from '@/common/money'
import type { RedPacketRecord } from './api'

/** How much of the threshold is collected, in whole percent. It may exceed 100. */
export function cashProgress({ has_amount, withdraw_base }: Pick<RedPacketRecord, 'has_amount' | 'withdraw_base'>) {
  const threshold = toCents(withdraw_base)
  return threshold > 0 ? Math.trunc((toCents(has_amount) * 100) / threshold) : 0
}

export const isWithdrawable = ({ can_amount }: Pick<RedPacketRecord, 'can_amount'>) => toCents(can_amount) > 0
