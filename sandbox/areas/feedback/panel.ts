import { action, type PanelCard } from '../../core/panel/card'
import { people } from '../../core/people'
import { refuse } from '../../core/refuse'
import { answerReport, reports } from './reports'

export const reportsCard: PanelCard = {
  title: 'Feedback and complaints',
  rows: () =>
    reports
      .filter(report => !report.answer)
      .map(report => ({
        id: report.id,
        title: `${people.get(report.user)?.nickname ?? `User ${report.user}`}: ${report.content}`,
        text: `${report.kind} · pictures: ${report.images.length} · videos: ${report.videos.length}`,
        actions: [
          action('Answer', ({ text }) => answerReport(report, text.trim() || refuse('Type an answer.')), {
            text: '已核实并处理，感谢您的支持',
          }),
        ],
      })),
}
