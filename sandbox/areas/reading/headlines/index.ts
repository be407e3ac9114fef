/*
 * Serves the headlines: a filtered list, a detail that counts reads, and two switches for praise
 * and collection. Stored rows keep CDN paths and lists of user ids; recordOf turns them into full
 * addresses, counts and flags for whoever is asking. The module also registers a scannable code
 * for one headline of each openable type.
 */
import type { Headline } from '@/areas/reading/headlines/api'
import { Envelope, pageOf, type Context, type Handlers } from '../../../core/handlers'
import { picture } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { day, hour, minuteOf } from '../../../core/time'
import { scannableCodes } from '../../../services/phone/cards'
import { headlineSeeds, type HeadlineSeed } from './seed'

interface StoredHeadline extends HeadlineSeed {
  id: number
  reads: number
  /** The ids of the users who have praised it, and of those who have collected it. */
  praisedBy: number[]
  collectedBy: number[]
  /**
   * Falls by two days and one hour per headline, so the table keeps the seeds' order of latest
   * first; the list request doesn't sort.
   */
  at: number
}

/**
 * Figures follow from the position. The third headline has 4578 reads and four praises, and the
 * seventh starts again at six praises. Reads would drop below zero at an eighteenth seed.
 */
export const headlines = table<StoredHeadline>('headlines', () =>
  headlineSeeds.map((seed, index) => ({
    ...seed,
    id: index + 1,
    reads: 5200 - index * 311,
    praisedBy: [2851, 2852, 2853, 2854, 2855, 2856].slice(index % 6),
    collectedBy: [4, 6].includes(index + 1) ? [1] : [],
    at: Date.now() - index * 2 * day - (index + 3) * hour,
  })),
)

scannableCodes.set('headlines', () =>
  ['html', 'image', 'inside_url', 'outside_url'].map(type => {
    // Takes the first headline of the type, so the seeds must hold at least one of each of the
    // four. The code has its own ? and &, hence the encoding below, which keeps it whole as the
    // single qrcode parameter.
    const code = `system_notice?type=${type}&id=${headlines.find(headline => headline.type === type)!.id}&prv=0`
    return { label: `A headline (${type})`, text: origin => `${origin}/web/outside?qrcode=${encodeURIComponent(code)}` }
  }),
)

/**
 * An array holds picture paths and a _url type holds one page path; both become addresses. Other
 * content goes out unchanged.
 */
function contentOf({ type, content }: StoredHeadline, origin: string) {
  if (Array.isArray(content)) return content.map(path => picture(path, origin))
  return type.endsWith('_url') ? picture(content, origin) : content
}

function recordOf(headline: StoredHeadline, { visitor, origin }: Context): Headline {
  const { id, title, type, cover, reads, praisedBy, collectedBy, at } = headline
  // A guest gets 0 for both flags.
  const flag = (users: number[]) => (visitor && users.includes(visitor.id) ? 1 : 0)
  return {
    id,
    title,
    type,
    content: contentOf(headline, origin),
    cover_image: cover ? picture(cover, origin) : '',
    read_count: reads,
    praise_count: praisedBy.length,
    is_praise: flag(praisedBy),
    is_collect: flag(collectedBy),
    created_at: minuteOf(at),
  }
}

const findHeadline = (id: string) => headlines.get(id) ?? refuse('内容不存在或已下架')

const flip =
  (field: 'praisedBy' | 'collectedBy') =>
  ({ id }: { id: string }, { user }: Context) => {
    const headline = findHeadline(id)
    const users = headline[field]
    // Works as a switch: a second call by the same user removes the id again. The includes test
    // keeps an id from entering twice, so the length can serve as the count.
    headline[field] = users.includes(user.id) ? users.filter(other => other !== user.id) : [...users, user.id]
    return null
  }

export const headlineActions = {
  'system_notice/index': ({ page, is_vital, keyword = '', only_collect }, context) => {
    // The vital and ordinary headlines are separate lists: is_vital of 1 selects the first,
    // anything else the second. Seeds without isVital need the false default for the strict
    // comparison. A guest who asks for collected ones gets an empty list.
    const { visitor } = context
    const found = headlines
      .filter(({ isVital = false, title }) => isVital === (is_vital === '1') && title.includes(keyword.trim()))
      .filter(({ collectedBy }) => !only_collect || (visitor && collectedBy.includes(visitor.id)))
      .map(headline => recordOf(headline, context))
    return new Envelope(pageOf(found, page), { is_login: visitor ? 1 : 0 })
  },
  'system_notice/detail': ({ id }, context) => {
    const headline = findHeadline(id)
    // Raised before the record is built, so the reply already includes this read.
    headline.reads++
    return recordOf(headline, context)
  },
  'system_notice/praise': flip('praisedBy'),
  'system_notice/collect': flip('collectedBy'),
} satisfies Partial<Handlers>
