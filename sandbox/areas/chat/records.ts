/*
 * Stores merged chat records and favourites, and answers the requests that add or read them. One
 * add action serves three kinds of content: the source sends relay lists and group announcements
 * to their own modules, and everything else becomes a bundle. The detail action looks through the
 * relay lists first and then the bundles, so ids of the two tables must not overlap.
 */
import type { FavouriteItem, FavouriteSource } from '@/areas/chat/messages/api'
import type { Handlers } from '../../core/handlers'
import { refuse } from '../../core/refuse'
import { table } from '../../core/tables'
import { prepareChats } from '../../services/chat'
import { announce } from './groups/announcements'
import { addRelay, relayDetail, relays } from './relays/relays'

/** A merged record. Relay lists and announcements come through the same actions, and have their own tables. */
export interface Bundle {
  id: number
  userId: number
  receiveId: string
  source: string
  title: string
  content: object[]
}
export const bundles = table<Bundle>('chat bundles')

export interface Favourite {
  id: number
  userId: number
  source: FavouriteSource
  title: string
  sub_title: string
  content: FavouriteItem[]
  /** In milliseconds. */
  updatedAt: number
}
export const favourites = table<Favourite>('chat favourites')

/**
 * Parses a JSON list and refuses an empty text, an empty list or a value that is no list, such as
 * "{}". Malformed JSON makes JSON.parse throw instead.
 */
export function filledList<Item>(json: string): Item[] {
  const list: unknown = JSON.parse(json || '[]')
  return Array.isArray(list) && list.length ? list : refuse('内容不能为空')
}

export const recordActions = {
  'chat_msg/add': ({ receive_id, source, title = '', content, source_id }, context) => {
    // This content skips filledList; addRelay itself refuses an empty send when it starts a new
    // list.
    if (source === 'relay') return addRelay(receive_id, JSON.parse(content), source_id, context)
    if (source === 'group_affiche') return announce(receive_id, filledList(content), context)
    const bundle = bundles.add({
      userId: context.user.id,
      receiveId: receive_id,
      source,
      title,
      content: filledList(content),
    })
    return { chat_msg_id: bundle.id }
  },
  // Its card can be forwarded to anybody, so anybody who has the id may read it.
  'chat_msg/detail': ({ id }, context) => {
    if (!context.visitor) refuse('请先登录', 401)
    // Runs before the lookup and after the login check, so a visitor without a login is turned
    // away first.
    prepareChats(context)
    const relay = relays.get(id)
    if (relay) return relayDetail(relay, context)
    const { title, content } = bundles.get(id) ?? refuse('聊天记录不存在')
    return { title, content }
  },
  'chat_collect/add': ({ source, title, sub_title, content }, { user }) => {
    favourites.add({ userId: user.id, source, title, sub_title, content: filledList(content), updatedAt: Date.now() })
    return null
  },
} satisfies Partial<Handlers>
