/*
 * Stores stories and submissions and holds the steps between them. Approving marks the submission
 * and adds a new story made from its text and pictures; turning down records a reason that its
 * owner can read. Story text is kept as plain paragraphs and becomes HTML only when a detail is
 * requested.
 */
import { picture } from '../../../core/people'
import { table } from '../../../core/tables'
import { day, hour } from '../../../core/time'
import { storyTexts } from './texts'

export interface StoredStory {
  id: number
  category: number
  title: string
  area: string
  /** CDN paths or full addresses; the first is the cover. */
  pictures: string[]
  paragraphs: string[]
  views: number
  shares: number
  at: number
}

/**
 * Each story is a day and five hours older than the one before: the first is 4 days old, the
 * second 5 days and 5 hours.
 */
export const stories = table<StoredStory>('stories', () =>
  storyTexts.map(([category, title, area, emoji, ...paragraphs], index) => ({
    id: index + 1,
    category,
    title,
    area,
    pictures: [`pic/${emoji}.png`],
    paragraphs,
    views: 2400 - index * 137,
    shares: 0,
    at: Date.now() - (index + 4) * day - index * 5 * hour,
  })),
)

/**
 * Replaces in a single pass, so the & of a new entity is not escaped again; < becomes &#60;.
 * Single quotes are left alone, so attributes filled with it must use double quotes, as the src
 * below does.
 */
const escapeHtml = (text: string) => text.replace(/[&<>"]/g, mark => `&#${mark.charCodeAt(0)};`)

/** The pictures follow the first paragraph. */
export function htmlOf({ paragraphs, pictures }: StoredStory, origin: string) {
  // With no paragraphs, first is undefined, which join renders as nothing.
  const [first, ...rest] = paragraphs.map(text => `<p>${escapeHtml(text)}</p>`)
  const images = pictures.map(path => `<p><img src="${escapeHtml(picture(path, origin))}"></p>`)
  return [first, ...images, ...rest].join('')
}

/**
 * Waiting is 0 and therefore falsy, so compare statuses with === rather than testing for truth.
 */
export const statuses = { waiting: 0, approved: 1, refused: 2 }

export interface StoredSubmission {
  id: number
  user: number
  content: string
  /** CDN paths or full addresses. */
  images: string[]
  tel: string
  status: number
  reason: string
  at: number
}

/**
 * The seed is spread last so that its own reason replaces the empty default. The times work out at
 * 20, 11 and 2 days ago.
 */
export const submissions = table<StoredSubmission>('story submissions', () =>
  [
    {
      content: '楼道里的共享工具箱，最早只有一把钳子和一张字条。一年过去，东西一样没少，反而越来越多。',
      images: ['pic/toolbox.png'],
      status: statuses.approved,
    },
    {
      content: '上周社群一起去茶山，大家玩得很开心。',
      images: ['pic/national-park.png', 'pic/herb.png'],
      status: statuses.refused,
      reason: '内容过于简单，请补充活动的经过和您的感受。',
    },
    {
      content:
        '巷口的老邮筒要拆了。街坊们约好，每人再往里投最后一封信，写给十年后的自己。那天邮递员来开箱，装了满满两袋。',
      images: ['pic/postbox.png', 'pic/love-letter.png', 'pic/fountain-pen.png'],
      status: statuses.waiting,
    },
  ].map((seed, index) => ({
    id: index + 1,
    user: 1,
    tel: '13800000001',
    reason: '',
    at: Date.now() - (20 - index * 9) * day,
    ...seed,
  })),
)

/** Publishes a submission as the latest story of a category. */
export function approve(submission: StoredSubmission, title: string, category: number) {
  submission.status = statuses.approved
  // A run of line breaks counts as one split, so a blank line between paragraphs leaves no empty
  // one. The pictures are copied next, so that the story and the submission don't share an array.
  const paragraphs = submission.content.split(/\n+/)
  const pictures = [...submission.images]
  return stories.add({ category, title, area: '云南·大理', pictures, paragraphs, views: 0, shares: 0, at: Date.now() })
}

/**
 * Refused is the one status that lets the owner edit and resubmit.
 */
export function turnDown(submission: StoredSubmission, reason: string) {
  Object.assign(submission, { status: statuses.refused, reason })
}
