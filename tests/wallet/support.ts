import user from '@testing-library/user-event'
import { expect, vi } from 'vitest'
import { runAction } from '../../sandbox/core/panel/areas'
import { isShown } from '../support/app'

export const partner = '13800000003'
export const wallet = '#/pages/template/wallet'

export const decideWithdrawal = (id: number, label: 'Pay out' | 'Refuse') =>
  runAction({ '/': JSON.stringify(['Withdrawals', id, label]) })

export const logRows = () => [...document.querySelectorAll('.log-row > button')].filter(isShown)

export async function openFirstRow() {
  await vi.waitFor(() => expect(logRows()).not.toHaveLength(0))
  // Rows ignore taps for a moment after they have moved.
  await vi.waitFor(async () => {
    if (!location.hash.includes('Detail')) await user.click(logRows()[0]!)
    expect(location.hash).toContain('Detail')
  })
}
