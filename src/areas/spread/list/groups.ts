import type { ActivityRow } from '../api'
import { isUpcoming } from '../status'

/** The three lists of activities: where each comes from, and the page that its rows open. */
export const groups = {
  all: { action: 'activity_region/index', route: 'pages/spread/detailReport' },
  joined: { action: 'activity_region/signIndex', route: 'pages/spread/detailHasReport' },
  my: { action: 'activity_region/selfIndex', route: 'pages/spread/detailMy' },
} as const
export type Group = keyof typeof groups

/** What stands beside a row. With `needsFlag` it invites only where the host says that the user hasn't signed up. */
export function rowLabel(row: ActivityRow, group: Group, needsFlag = false) {
  if (group !== 'all') return group === 'joined' ? '查看详情' : undefined
  if (row.is_sign === 1) return '已报名'
  return isUpcoming(row) && (!needsFlag || row.is_sign === 0) ? '我要报名' : undefined
}
