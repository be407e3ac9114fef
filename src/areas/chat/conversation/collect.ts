/*
 * Saves chat messages as favourites, either a single row or several rows bundled into one merged
 * record. Both paths end in `addFavourite`, where a rejected request skips the success toast.
 * Merged cards take their own route, since they refer to a stored bundle by `mid` instead of
 * holding a text.
 */
import type { MergeCard } from '@/common/share'
import { accepted, request, type Api, type Send } from '@/config/request'
import { toast } from '@/kit/dialogs'
import type { FavouriteItem } from '../messages/api'
import { kindOf } from '../messages/kinds'
import { toStored } from '../messages/stored'
import { storeBundle } from './forward'
import type { Partner } from './partner'
import type { Row } from './rows'

type Author = Pick<FavouriteItem, 'avatar' | 'nickname' | 'createTime'>

type Favourite = Send<Api['chat_collect/add']>

async function addFavourite(favourite: Favourite) {
  await accepted(request('chat_collect/add', favourite, { json: true, isReturn: 1 }))
  toast('收藏成功')
}

function addMerged(title: string, card: MergeCard, author: Author) {
  const { abstractList, compatibleText, mid } = card
  // A card with five abstract lines keeps the first three, while `mid` still refers to the whole
  // bundle.
  const extras = { title: card.title, abstractList: abstractList.slice(0, 3), compatibleText, mid }
  const item = { type: 'merge', content: '', extras, ...author } as const
  return addFavourite({ source: 'merge', title, sub_title: card.title, content: [item] })
}

export async function collectMessage(partner: Partner, { message, content }: Row) {
  const author = { avatar: message.avatar, nickname: message.nick, createTime: message.time }
  if (content.kind === 'merge') return addMerged(message.nick, content, author)
  const stored = toStored(message)
  const favourite = kindOf(content).favourite?.(content, stored)
  // A kind without a `favourite`, or one that yields nothing, ends here with no request and no
  // toast.
  if (!favourite) return
  const { source, text } = favourite
  // Later entries win: a kind's own extras replace `text` and payload fields of the same name.
  const extras = { ...stored.payload, text, ...favourite.extras, cloudCustomData: stored.cloudCustomDataJson }
  await addFavourite({
    source,
    title: partner.group ? partner.name : message.nick,
    sub_title: '',
    content: [{ type: source, content: text, extras, ...author }],
  })
}

export async function collectMerged(partner: Partner, rows: Row[]) {
  const card = await storeBundle(partner, rows)
  await addMerged(partner.name, card, { ...partner.bundleAuthor, createTime: Math.floor(Date.now() / 1000) })
}
