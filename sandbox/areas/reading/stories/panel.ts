/*
 * Shows the waiting submissions as a panel card with one action to publish and one to refuse.
 * Either action changes the status, so the row is gone the next time the rows are computed.
 */
import { action, type PanelCard } from '../../../core/panel/card'
import { people } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { approve, statuses, submissions, turnDown } from './tables'
import { categories } from './texts'

/**
 * The position in this list plus one is the category number passed to approve, so the first name
 * stands for 1.
 */
const categoryNames = categories.map(({ value }) => value)

export const submissionsCard: PanelCard = {
  title: 'Story submissions',
  // The suggested title is the text up to the first comma, full stop or line break, at most 20
  // characters: 巷口的老邮筒要拆了 for the seeded one.
  rows: () =>
    submissions
      .filter(({ status }) => status === statuses.waiting)
      .map(submission => ({
        id: submission.id,
        title: people.get(submission.user)!.nickname,
        text: submission.content,
        actions: [
          action(
            'Approve',
            ({ title, category }) =>
              approve(submission, title.trim() || refuse('Type a title.'), categoryNames.indexOf(category) + 1),
            { title: submission.content.split(/[，。\n]/)[0]!.slice(0, 20), category: categoryNames },
          ),
          action('Refuse', ({ reason }) => turnDown(submission, reason.trim() || refuse('Type a reason.')), {
            reason: '图片与内容不符，请更换后重新投稿。',
          }),
        ],
      })),
}
