import type { Message } from '@/common/im'
import type { RelayEntry } from '../relays/api'
import type { RelayCard, VoteCard } from './content'

/** Where a message goes: a user's chat account, or a group's id. */
export interface ChatTarget {
  account: string
  type: 'c2c' | 'group'
}

export type FavouriteSource = 'text' | 'image' | 'location' | 'video' | 'voice' | 'file' | 'share' | 'merge'
export interface FavouriteItem {
  type: FavouriteSource
  content: string
  extras: object
  avatar: string
  nickname: string
  /** In seconds. */
  createTime: number
}

declare module '@/config/request' {
  interface Api {
    /** Stores a bundle of messages. JSON body. */
    'chat_msg/add': {
      send: {
        /** 0: with one person; 1: a group. */
        receive_type: 0 | 1
        receive_id: string
        source: 'merge' | 'relay' | 'group_affiche'
        title?: string
        content: object[]
        /** The relay list that this continues. */
        source_id?: string | number
      }
      /** `chat_msg` is a relay list as it stands now. */
      reply: { chat_msg_id: number; chat_msg?: { content: RelayEntry[] | null } }
    }
    /** JSON body. */
    'chat_collect/add': {
      send: { source: FavouriteSource; title: string; sub_title: string; content: FavouriteItem[] }
    }
  }
}

declare module '@/kit/events' {
  interface Events {
    /** The picker's choice, for the conversation that opened it to forward messages. */
    forwardMessage: ChatTarget[]
    /** The picker has sent a message. */
    collectFoward: Message
    /** A relay list or a vote whose card the uppermost group conversation sends. */
    long: RelayCard
    longSearch: RelayCard
    vote: VoteCard
    voteSearch: VoteCard
  }
}
