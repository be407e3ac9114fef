import type { FeedbackRecord } from '@/areas/feedback/api'
import { pageOf, type Context, type Handlers, type Texts } from '../../core/handlers'
import { picture } from '../../core/people'
import { refuse } from '../../core/refuse'
import { kinds, reports, type Kind } from './reports'

/** The user's answered reports, the latest answer first. */
const answered = (kind: Kind, user: number) =>
  reports
    .filter(report => report.kind === kind && report.user === user)
    .flatMap(({ answer, ...report }) => (answer ? [{ ...report, answer }] : []))
    .toSorted((a, b) => b.answer.at - a.answer.at)

const home =
  (kind: Kind) =>
  (_: unknown, { user }: Context) => ({
    is_reply: answered(kind, user.id).some(({ answer }) => !answer.isRead) ? 1 : 0,
    cate_list: kinds[kind].categories,
  })

const store =
  (kind: Kind) =>
  (fields: Partial<Texts<FeedbackRecord>>, { user }: Context) => {
    const { cate_id, content = '', mobile = '' } = fields
    const { categories, maxLength } = kinds[kind]
    const author = user.id
    const category = categories.find(({ id }) => String(id) === cate_id) ?? refuse('请选择分类')
    const images: string[] = JSON.parse(fields.images ?? '[]')
    const videos: string[] = JSON.parse(fields.videos ?? '[]')
    if (!content.trim()) refuse('内容不能为空')
    if (content.length > maxLength) refuse(`内容不能超过${maxLength}字`)
    if (images.length > 8) refuse('最多上传8张图片')
    reports.add({ kind, user: author, category: category.id, content, images, videos, mobile })
    return null
  }

const replyIndex =
  (kind: Kind) =>
  ({ page }: { page: string }, { user, origin }: Context) => {
    const found = pageOf(answered(kind, user.id), page)
    for (const { answer } of found.data) answer.isRead = true
    const addresses = (paths: string[]) => paths.map(path => picture(path, origin))
    const data = found.data.map(({ answer, content, images, videos }) => ({
      reply_content: answer.text,
      content,
      ...(kind === 'feedback'
        ? { images: addresses(images), videos: addresses(videos) }
        : { images: images.length ? addresses(images) : null }),
    }))
    return { ...found, data }
  }

export const feedback = {
  'feedback/home': home('feedback'),
  'feedback/store': store('feedback'),
  'feedback/replyIndex': replyIndex('feedback'),
  'inform/home': home('complaint'),
  'inform/store': store('complaint'),
  'inform/replyIndex': replyIndex('complaint'),
} satisfies Partial<Handlers>
