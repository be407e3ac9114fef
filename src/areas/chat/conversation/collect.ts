import { sendOnce } from '@/common/data/sendOnce'
import { request, Unanswered, type Api, type Send } from '@/config/request'
import { toast } from '@/kit/dialogs'
import type { FavouriteItem } from '../messages/api'
import { type MergeCard } from '../messages/content'
import { asFields } from '@/common/data/parse'
import { kindOf } from '../messages/kinds'
import { toStored } from '../messages/stored'
import { storeBundle, succeeded } from './forward'
import type { Partner } from './partner'
import type { Row } from './rows'

type Author = Pick<FavouriteItem, 'avatar' | 'nickname' | 'createTime'>

type Favourite = Send<Api['chat_collect/add']>

/** What two tries to keep one message have in common. Each try to keep a selection stores a bundle of its own. */
function identityOf({ source, title, content: [item] }: Pick<Favourite, 'source' | 'title' | 'content'>) {
  const { abstractList } = asFields(item?.extras)
  return JSON.stringify([source, title, item?.content, abstractList ?? String(item?.createTime)])
}

/** The favourites that the host hasn't confirmed. */
const unconfirmed = new Map<string, (favourite: Favourite) => Promise<{ code: number; msg: string }>>()

async function addFavourite(favourite: Favourite) {
  const identity = identityOf(favourite)
  const add =
    unconfirmed.get(identity) ??
    sendOnce<Favourite>({
      send: draft => request('chat_collect/add', draft, { json: true, isReturn: 1 }),
      async find() {
        const newest = { type: '', keyword: '', page: 1 }
        const { code, data } = await request('chat_collect/index', newest, { isReturn: 1 })
        if (code !== 200) throw new Unanswered('failed')
        return data.data.find(kept => identityOf(kept) === identity)
      },
      isSame: () => true,
    })
  unconfirmed.set(identity, add)
  if (!(await succeeded(add(favourite)))) return
  unconfirmed.delete(identity)
  toast('收藏成功')
}

function addMerged(title: string, card: MergeCard, author: Author) {
  const { abstractList, compatibleText, mid } = card
  const extras = { title: card.title, abstractList: abstractList.slice(0, 3), compatibleText, mid }
  const item = { type: 'merge', content: '', extras, ...author } as const
  return addFavourite({ source: 'merge', title, sub_title: card.title, content: [item] })
}

export async function collectMessage(partner: Partner, { message, content }: Row) {
  const author = { avatar: message.avatar, nickname: message.nick, createTime: message.time }
  if (content.kind === 'merge') return addMerged(message.nick, content, author)
  const stored = toStored(message)
  const favourite = kindOf(content).favourite?.(content, stored)
  if (!favourite) return
  const { source, text } = favourite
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
  if (card) await addMerged(partner.name, card, { ...partner.bundleAuthor, createTime: Math.floor(Date.now() / 1000) })
}
