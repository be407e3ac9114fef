import type { Component } from 'vue'
import { imgUrl } from '@/common/pictures/address'
import { getByte } from '@/common/format/dateHelper'
import type { ConversationType } from '@/common/im'
import { openPage } from '@/kit/pages'
import ClaimLine from '../redPackets/ClaimLine.vue'
import PacketCard from '../redPackets/PacketCard.vue'
import type { FavouriteSource } from './api'
import FileBubble from './bubbles/FileBubble.vue'
import ImageBubble from './bubbles/ImageBubble.vue'
import LocationBubble from './bubbles/LocationBubble.vue'
import MergeBubble from './bubbles/MergeBubble.vue'
import NoticeBubble from './bubbles/NoticeBubble.vue'
import { mapPicture } from './bubbles/look'
import RelayBubble from './bubbles/RelayBubble.vue'
import ShareBubble from './bubbles/ShareBubble.vue'
import StickerBubble from './bubbles/StickerBubble.vue'
import SystemLine from './bubbles/SystemLine.vue'
import TextBubble from './bubbles/TextBubble.vue'
import VideoBubble from './bubbles/VideoBubble.vue'
import VoiceBubble from './bubbles/VoiceBubble.vue'
import VoteBubble from './bubbles/VoteBubble.vue'
import type { Content, Kind } from './content'
import { openFile, openLocation, playVideo, toMergeDetail } from './open'
import { toShareDetail } from './shareSources'
import type { StoredMessage } from './stored'

export type MenuTitle = '复制' | '添加' | '转发' | '删除' | '撤回' | '收藏' | '引用' | '多选'

/** What only the page can do with a tapped message. */
export interface TapContext {
  showPic(url: string): unknown
  playVoice(url: string): unknown
}

/** What stands under a reply, after the name of the quoted sender. */
export interface QuoteBlock {
  text?: string
  picture?: string
  mark?: 'file' | 'voice' | 'play'
}

/** How `StoredContent` draws a message in a merged record or a favourite. */
export type StoredLook =
  | { as: 'text'; text: string }
  | { as: 'picture' | 'sticker' | 'video'; src: string; ratio?: number }
  /** `icon` shows where there is no picture. */
  | { as: 'tile'; title: string; lines?: string[]; picture?: string; icon?: string }

/** What differs between the kinds of messages. */
export interface MessageKind<K extends Kind = Kind> {
  /** The only type of conversation that keeps it. Left out: both. */
  keptIn?: ConversationType
  /** Drawn beside the sender's avatar, with the props `content` and `message`. */
  bubble?: Component
  /** Drawn in place of a whole row, with the same props. A line has no menu and can't be selected. */
  line?: Component
  /** For a tap on the bubble, and on the block that quotes it. */
  open?(content: Content<K>, context: TapContext): unknown
  /** The menu of the user's own message; that of others has no 撤回. */
  menu?(content: Content<K>): MenuTitle[]
  /** The message in one line: its own text, or a tag. */
  summary?(content: Content<K>): string
  /** Follows the tag where there is room for it. */
  name?(content: Content<K>): string
  quoteBlock?(content: Content<K>): QuoteBlock
  storedLook?(content: Content<K>): StoredLook
  /** `extras` is added to the stored payload. */
  favourite?(content: Content<K>, stored: StoredMessage): { source: FavouriteSource; text: string; extras?: object }
}

const usualMenu: MenuTitle[] = ['转发', '删除', '撤回', '收藏', '引用', '多选']
const without = (title: MenuTitle) => usualMenu.filter(other => other !== title)

const written = {
  bubble: TextBubble,
  menu: (): MenuTitle[] => ['复制', ...usualMenu],
  summary: ({ text }: { text: string }) => text,
  quoteBlock: ({ text }: { text: string }) => ({ text }),
  storedLook: ({ text }: { text: string }) => ({ as: 'text', text }) as const,
  favourite: ({ text }: { text: string }) => ({ source: 'text', text }) as const,
}

const kinds: { [K in Kind]: MessageKind<K> } = {
  text: written,
  quote: written,
  notice: { ...written, bubble: NoticeBubble, menu: () => ['复制', ...without('撤回')] },
  image: {
    bubble: ImageBubble,
    open: ({ url }, { showPic }) => showPic(url),
    menu: () => usualMenu,
    summary: () => '[图片]',
    quoteBlock: ({ middleUrl }) => ({ picture: middleUrl }),
    storedLook: ({ url, width, height }) => ({ as: 'picture', src: url, ratio: height && width / height }),
    favourite: ({ url }) => ({ source: 'image', text: url }),
  },
  voice: {
    bubble: VoiceBubble,
    open: ({ url }, { playVoice }) => playVoice(url),
    menu: () => without('转发'),
    summary: () => '[语音]',
    quoteBlock: ({ secondText }) => ({ mark: 'voice', text: `${secondText}"` }),
    storedLook: ({ secondText }) => ({ as: 'tile', icon: 'i-ri-volume-up-line', title: secondText }),
    favourite: ({ url, secondText }) => ({ source: 'voice', text: url, extras: { length: secondText } }),
  },
  video: {
    bubble: VideoBubble,
    open: ({ url }) => playVideo(url),
    menu: () => usualMenu,
    summary: () => '[视频]',
    quoteBlock: ({ cover }) => ({ picture: cover, mark: 'play' }),
    storedLook: ({ cover }) => ({ as: 'video', src: cover }),
    favourite: ({ url, cover }) => ({ source: 'video', text: url, extras: { coverUrl: cover } }),
  },
  file: {
    bubble: FileBubble,
    open: ({ url, name }) => openFile(url, name),
    menu: () => usualMenu,
    summary: () => '[文件]',
    name: ({ name }) => name,
    quoteBlock: ({ name }) => ({ text: name, mark: 'file' }),
    storedLook: ({ name, size }) => ({
      as: 'tile',
      icon: 'i-ri-file-text-fill',
      title: name,
      lines: [getByte(size)],
    }),
    favourite: ({ name, url, size }) => ({ source: 'file', text: name, extras: { name, path: url, size } }),
  },
  location: {
    bubble: LocationBubble,
    open: openLocation,
    menu: () => usualMenu,
    summary: () => '[位置]',
    name: ({ name }) => name,
    quoteBlock: ({ name }) => ({ text: name, picture: mapPicture }),
    storedLook: ({ name, address }) => ({ as: 'tile', picture: mapPicture, title: name, lines: [address] }),
    favourite: ({ name, address }) => ({ source: 'location', text: name, extras: { name, address } }),
  },
  face: {
    bubble: StickerBubble,
    menu: ({ id }) => (id > 0 ? ['添加', ...without('收藏')] : without('收藏')),
    summary: () => '[动画表情]',
    quoteBlock: ({ url }) => ({ picture: url }),
    storedLook: ({ url }) => ({ as: 'sticker', src: url }),
  },
  share: {
    bubble: ShareBubble,
    open: ({ card }) => toShareDetail(card, 'conversation'),
    menu: ({ card }) => (card.source === 'contract' ? without('收藏') : usualMenu),
    summary: () => '[分享链接]',
    name: ({ card }) => card.title,
    quoteBlock: ({ card }) => ({ text: card.title, picture: card.image && imgUrl(card.image) }),
    storedLook: ({ card }) => ({
      as: 'tile',
      picture: card.image && imgUrl(card.image),
      icon: 'i-ri-link',
      title: card.title,
    }),
    favourite: ({ card }, { payload }) => ({
      source: 'share',
      text: card.title,
      extras: { shareData: payload.extensionJson ?? card },
    }),
  },
  merge: {
    bubble: MergeBubble,
    open: ({ mid }) => toMergeDetail(mid),
    menu: () => usualMenu,
    summary: () => '[聊天记录]',
    quoteBlock: () => ({ text: '[聊天记录]' }),
    storedLook: ({ title, abstractList }) => ({ as: 'tile', title, lines: abstractList.slice(0, 3) }),
  },
  vote: {
    bubble: VoteBubble,
    open: ({ id }) => id && openPage('pages/chat/groupChat/voteDetail', { id }),
    menu: () => ['转发', '删除', '多选'],
    summary: () => '[投票]',
  },
  long: { keptIn: 'GROUP', bubble: RelayBubble, menu: () => ['删除', '多选'], summary: () => '[接龙]' },
  redBag: {
    bubble: PacketCard,
    menu: () => ['删除', '多选'],
    summary: () => '[澄岫红包]',
    storedLook: () => ({ as: 'tile', title: '' }),
  },
  redTips: { line: ClaimLine },
  event: { keptIn: 'C2C', line: SystemLine },
  memberJoined: { keptIn: 'GROUP', line: SystemLine },
  groupNotice: { keptIn: 'GROUP', line: SystemLine },
}

/** Everything that depends on the kind of a message. */
export const kindOf = <K extends Kind>(content: Content<K>): MessageKind<K> => kinds[content.kind]

/** True: a conversation of this type shows the message. It deletes all others. */
export const msgKeepList = (content: Content | undefined, type: ConversationType): content is Content =>
  !!content && (kindOf(content).keptIn ?? type) === type
