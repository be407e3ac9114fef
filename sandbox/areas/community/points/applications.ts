/*
 * Takes a member's application for points from the form to the verdict and shows it back to its
 * owner. A new row starts as waiting; `approve` pays the points into the balance, while `reject`
 * stores a reason and opens the row for editing, which sends it back to waiting. The handlers
 * reach a single row through `ownApplication`, so members see and change their own rows alone.
 */
import type { ApplicationFields } from '@/areas/community/api'
import { pageOf, type Context, type Handlers, type Texts } from '../../../core/handlers'
import { changeBalance } from '../../../core/money'
import { people, picture } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { dateTime } from '../../../core/time'
import { daysAgo, requireMember } from '../members'

/**
 * The keys are what the rows store; `code` and `text` are what the list sends out for them.
 */
const statuses = {
  waiting: { code: 0, text: '审核中' },
  approved: { code: 1, text: '已通过' },
  rejected: { code: 2, text: '已拒绝' },
}

export interface Application {
  id: number
  user: number
  points: number
  reason: string
  /** Paths on the CDN, or full addresses. */
  files: string[]
  status: keyof typeof statuses
  rejection?: string
  at: number
}

/**
 * Builds new rows on each call. The table is seeded from it, and the points statement calls it
 * again to explain the opening balance, so a change here alters both.
 */
export const pastApplications = (): Application[] =>
  (
    [
      [200, '组织洱海环湖净滩活动', 'approved', 96, ['water-wave', 'wastebasket']],
      [50, '在研读班做读书分享', 'approved', 34, ['open-book']],
      [80, '带队走访云岭茶山', 'rejected', 6, ['herb', 'teapot']],
      [60, '为社区老人义务理发', 'waiting', 1, ['scissors', 'old-man', 'old-woman']],
    ] as const
  ).map(([points, reason, status, ago, faces], index) => ({
    id: index + 1,
    user: 3,
    points,
    reason,
    files: faces.map(face => `pic/${face}.png`),
    status,
    rejection: status === 'rejected' ? '照片里看不到活动现场，请补充合影' : undefined,
    at: daysAgo(ago),
  }))
export const applications = table('community applications', pastApplications)

export const awardTitle = ({ reason }: Application) => `积分申请：${reason}`

/**
 * Meant for a waiting application, which is what the panel passes: each call changes the balance
 * again. The title given here is the text that the statement later shows for the line.
 */
export function approve(application: Application) {
  application.status = 'approved'
  changeBalance(people.get(application.user)!, 'sg_integral', application.points, awardTitle(application))
}
export const reject = (application: Application, rejection: string) =>
  Object.assign(application, { status: 'rejected', rejection })

/**
 * An unknown id and another member's id get the same answer: `found?.user` is then undefined or a
 * different number, and neither equals `member.id`.
 */
function ownApplication(id: string, context: Context) {
  const member = requireMember(context)
  const found = applications.get(id)
  return found?.user === member.id ? found : refuse('申请不存在')
}

function readForm(fields: Texts<ApplicationFields>) {
  // Files arrive as separate fields, `files[0]` to `files[9]`. The pattern takes one digit, so a
  // field such as `files[10]` is passed over.
  const files = Object.entries(fields).flatMap(([name, value]) => (/^files\[\d]$/.test(name) ? [value] : []))
  const points = Number(fields.apply_integral)
  // A missing field becomes NaN and an empty one 0, so both are refused here, as is "2.5".
  if (!Number.isInteger(points) || points < 1) refuse('积分数量不正确')
  if (points > 10_000) refuse('单次最多申请10000积分')
  if (!fields.reason?.trim()) refuse('请填写申请原因')
  if (!files.length || files.length > 8) refuse('请上传1至8张证明材料')
  // The explicit `rejection: undefined` matters on an update: `Object.assign` copies it over the
  // old reason.
  return { points, reason: fields.reason, files, status: 'waiting', rejection: undefined } as const
}

export const applicationActions = {
  'social_group/applyShow': ({ id }, context) => {
    const { points, reason, files, rejection = '' } = ownApplication(id, context)
    const addresses = files.map(path => picture(path, context.origin))
    return { apply_integral: points, reason, files: addresses, status_desc: rejection }
  },
  'social_group/applyStore': (fields, context) => {
    // `requireMember` runs before `readForm`, so someone who is no member is refused before the
    // form is looked at.
    applications.add({ user: requireMember(context).id, ...readForm(fields), at: Date.now() })
    return null
  },
  'social_group/applyUpdate': (fields, context) => {
    const application = ownApplication(fields.id, context)
    if (application.status !== 'rejected') refuse('只有被拒绝的申请可以修改')
    // The form is checked before anything is assigned, so a refused form leaves the row as it was.
    // The row keeps its id, owner and date, and with them its place in the list.
    Object.assign(application, readForm(fields))
    return null
  },
  'social_group/applyIndex': ({ page }, context) => {
    const member = requireMember(context)
    const rows = applications
      .filter(({ user }) => user === member.id)
      .toReversed()
      .map(({ id, reason, points, status, at }) => ({
        id,
        title: `【${statuses[status].text}】${reason.trim()}`,
        created_at: dateTime(at),
        value: `+${points}`,
        status: statuses[status].code,
      }))
    return pageOf(rows, page)
  },
} satisfies Partial<Handlers>
