/*
 * Turns the host's moment records into reactive objects with one known shape. Texts and lists go
 * through tolerant readers, and the pair `source` and `source_val` becomes one attachment told
 * apart by `kind`. The lists of a page hold these objects and change their likes in place.
 */
import { reactive } from 'vue'
import { imgUrl } from '@/common/pictures/address'
import { asText, parseRecord } from '@/common/data/parse'
import { readPosition } from '@/common/location/position'
import { avatarUrl } from '@/common/people/avatar'
import { isOwnId } from '@/common/people/follow'
import type { Id } from '@/config/request'
import { isText } from '@/kit/shape'
import type { MomentGoods, MomentPage, MomentRecord, MomentSource, MomentUser } from './api'

/* Other people's apps wrote these records. What can't be read costs a moment that part, never the list. */

export type Attachment =
  | { kind: 'none' }
  | { kind: 'image'; pictures: string[] }
  | { kind: 'video'; url: string; poster: string; width: number; height: number }
  | { kind: 'goods'; link: MomentGoods }
  | { kind: 'page'; link: MomentPage }

const firstFrame = '&x-oss-process=video/snapshot,t_0,f_jpg,w_0,h_0,m_fast,ar_auto'

/**
 * Anything but an array gives an empty list, and empty entries such as null are dropped, so
 * callers can destructure each row.
 */
const rowsOf = <Row>(rows: Row[] | null | undefined) => (Array.isArray(rows) ? rows.filter(Boolean) : [])

function readVideo(address: string): Attachment {
  const url = imgUrl(address)
  // Without a "?" the second part is undefined and the parameters are empty. A missing or
  // unreadable number becomes 0, so 0 means the size is unknown.
  const size = new URLSearchParams(url.split('?')[1])
  // The suffix starts with "&": "a.mp4?w=720&h=1280" just gets it appended, while a bare "a.mp4"
  // needs the "?" first.
  const poster = url + (url.includes('?') ? '' : '?') + firstFrame
  return { kind: 'video', url, poster, width: Number(size.get('w')) || 0, height: Number(size.get('h')) || 0 }
}

const readLink = ({ id, name, thumb }: { id?: unknown; name?: unknown; thumb?: unknown }) => ({
  id: asText(id),
  name: asText(name),
  thumb: asText(thumb),
})

/**
 * A branch that finds nothing usable falls through to the end. Pictures ["", 5, null] or goods
 * without an id therefore give "none".
 */
export function readAttachment({ source, source_val }: MomentSource): Attachment {
  if (!source_val) return { kind: 'none' }
  if (source === 'image') {
    const pictures = rowsOf(source_val).filter(isText).map(imgUrl)
    if (pictures.length) return { kind: 'image', pictures }
  }
  if (source === 'video' && isText(source_val)) return readVideo(source_val)
  if (source === 'goods' && source_val.id)
    return { kind: 'goods', link: { ...readLink(source_val), share_code: asText(source_val.share_code) } }
  // False for every other source, so only a page whose JSON can be read yields a link.
  const page = source === 'page' && parseRecord(source_val)
  return page ? { kind: 'page', link: { ...readLink(page), source: asText(page.source) } } : { kind: 'none' }
}

const readUser = (user: MomentUser | null | undefined) => ({ id: asText(user?.id), nickname: asText(user?.nickname) })

export const avatarOf = (user: { avatar?: string } | null | undefined) => avatarUrl(asText(user?.avatar))

/**
 * Fields are copied by name, so a new one must be added here to reach a moment. A like without a
 * user still counts, with empty id and nickname. `answered` stays undefined when the parent
 * comment is null, empty or has no user.
 */
export const readMoment = (record: MomentRecord) =>
  reactive({
    id: record.id,
    user: { ...readUser(record.user), avatar: avatarOf(record.user) },
    content: asText(record.content),
    attachment: readAttachment(record),
    address: asText(record.address),
    position: readPosition(record.latitude, record.longitude),
    created_at: asText(record.created_at),
    created_at_ago: asText(record.created_at_ago),
    is_like: record.is_like ? 1 : 0,
    like_list: rowsOf(record.like_list).map(({ user }) => ({ user: readUser(user) })),
    comment_list: rowsOf(record.comment_list).map(({ id, user, content, parent_comment }) => ({
      id,
      user: readUser(user),
      content: asText(content),
      answered: parent_comment && parent_comment.user ? readUser(parent_comment.user) : undefined,
    })),
  })

export type Moment = ReturnType<typeof readMoment>
export type Comment = Moment['comment_list'][number]

/**
 * A reply without rows gives an empty list.
 */
export const readMoments = (records: MomentRecord[] | undefined) => rowsOf(records).map(readMoment)

export const isMe = ({ id }: { id: Id }) => isOwnId(id)
