import { table } from '../../../core/tables'

/** Approvals that wait for a signed contract. They are handled in the mini program; the app only reports the fill. */
export const approvals = table<{ id: number; user: number; contract: number; name: string; fill?: number }>(
  'contract approvals',
  () => [{ id: 77, user: 5, contract: 32, name: '陈建国' }],
)
