/*
 * Lists the reports in review on a panel card, latest first. Its buttons write to the shared row,
 * so a decided report drops out when the rows are next read.
 */
import { action, type PanelCard } from '../../../core/panel/card'
import { regionPath } from '../../../core/regions'
import { inReview, passed, rejected, reports } from './reports'

export const reportsCard: PanelCard = {
  title: 'Area reports',
  // The reason given on rejecting is what `area_up/unitShow` returns as `audit_remark`.
  rows: () =>
    reports
      .filter(({ status }) => status === inReview)
      .toReversed()
      .map(report => ({
        id: report.id,
        title: report.shop,
        text: `${regionPath(report.district).join(' ')} · ¥${report.price} · by ${report.reporter}`,
        actions: [
          action('Pass', () => void (report.status = passed)),
          action('Reject', ({ reason }) => void Object.assign(report, { status: rejected, reason }), {
            reason: '合作方案不够具体，请补充后重新提交。',
          }),
        ],
      })),
}
