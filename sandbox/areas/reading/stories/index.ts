/*
 * Serves published stories and the submissions that users send in. The two live in separate
 * tables: a submission starts as waiting, and only an approval copies it into the stories that
 * everyone can read. A refused one can be edited, which sends it back to waiting. Like and comment
 * counts come from the shared comment tables under the kind story.
 */
import type { SubmissionFields } from '@/areas/reading/stories/api'
import { pageOf, type Handlers, type Texts } from '../../../core/handlers'
import { picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { dateTime, minuteOf } from '../../../core/time'
import { scannableCodes } from '../../../services/phone/cards'
import { commentsOn, likesOf } from '../comments/tables'
import { banner } from './art'
import { htmlOf, statuses, stories, submissions, type StoredStory } from './tables'
import { categories } from './texts'

scannableCodes.set('stories', () => [{ label: 'A story', text: origin => `${origin}/web/outside?qrcode=story?id=1` }])

const findStory = (id: string) => stories.get(id) ?? refuse('故事不存在或已下架')

const headOf = ({ id, title, pictures, at }: StoredStory, origin: string) => ({
  id,
  title,
  cover_image: picture(pictures[0]!, origin),
  created_at: minuteOf(at),
  like_count: likesOf('story', id).length,
})

/**
 * The id arrives as text, hence the String. Another user's submission gets the same answer as a
 * missing one, so neither reading nor editing reaches across accounts.
 */
const ownSubmission = (id: string, user: Person) =>
  submissions.find(found => String(found.id) === id && found.user === user.id) ?? refuse('投稿不存在')

/**
 * Used for new submissions and for edits. Because it returns the waiting status and an empty
 * reason, saving an edit also clears the refusal and queues the submission again.
 */
function readSubmission(fields: Texts<SubmissionFields>) {
  const content = fields.content.trim() || refuse('故事内容不能为空')
  // Images arrive as a JSON array in text; malformed JSON throws here, before anything is stored.
  const images: string[] = JSON.parse(fields.images)
  if (content.length > 500) refuse('故事内容过长')
  if (!images.length || images.length > 9) refuse('请上传1至9张图片')
  return { content, images, tel: fields.tel, status: statuses.waiting, reason: '' }
}

export const storyActions = {
  'story/home': (_, { origin }) => ({
    setting: { bg_image: picture(banner, origin), intro: '每个认真生活的人，都有故事。\n在这里读别人的，也写下你的。' },
    cate_list: categories,
  }),
  'story/index': ({ page, cate_id, keyword }, { origin }) =>
    pageOf(
      stories
        .filter(({ category, title }) => String(category) === cate_id && title.includes(keyword.trim()))
        .toSorted((a, b) => b.at - a.at)
        .map(story => ({ ...headOf(story, origin), area_name: story.area, view_count: story.views })),
      page,
    ),
  'story/detail': ({ id }, { origin }) => {
    const story = findStory(id)
    // Only opening the detail adds a view; the list shows the new figure on its next request.
    story.views++
    return { ...headOf(story, origin), content: htmlOf(story, origin), comment_count: commentsOn('story', id).length }
  },
  'story/shareSubmit': ({ id }) => {
    findStory(id).shares++
    return null
  },
  'story/draftAdd': (fields, { user }) => {
    submissions.add({ user: user.id, ...readSubmission(fields), at: Date.now() })
    return null
  },
  'story/draftUpdate': (fields, { user }) => {
    const submission = ownSubmission(fields.id, user)
    // Waiting and approved submissions are closed to edits, so the text can't change while it is
    // queued or after it is published.
    if (submission.status !== statuses.refused) refuse('当前状态不能修改')
    // The fields are checked before the assignment, so a rejected edit leaves the row as it was.
    // The id, owner and original time stay.
    Object.assign(submission, readSubmission(fields))
    return null
  },
  'story/draftIndex': ({ page }, { user }) =>
    pageOf(
      submissions
        .filter(submission => submission.user === user.id)
        .toReversed()
        .map(({ id, content, status, at }) => ({ id, content, status, created_at: dateTime(at) })),
      page,
    ),
  'story/draftDetail': ({ id }, { user, origin }) => {
    const { content, tel, images, status, reason } = ownSubmission(id, user)
    return { content, tel, images: images.map(path => picture(path, origin)), status, status_remark: reason }
  },
} satisfies Partial<Handlers>
