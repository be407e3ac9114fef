import type { Place } from '@/kit/device'
import { openPage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import type { WechatPlace } from './outside'

/** Several chat messages, forwarded as one. */
export interface MergeCard {
  title: string
  abstractList: string[]
  compatibleText: string
  /** The id of the stored bundle. */
  mid: string | number
}

/** The item being shared. It is stored before the share sheet opens and read by the pages that send it. */
export interface ShareCard {
  image: string
  title: string
  /** The kind of item, which decides the card's look and the page it opens. `tests/seams/shares.test.ts` has all. */
  source: string
  intro: string
  id: string | number
  /** The share code that credits purchases through this card to its sender. */
  codeNew: string
  /** What the share code carries besides the goods, as JSON: the group of a group buy. */
  ext?: string
  /** For a favourite that is sent again: its place, or its downloaded file. */
  msg?: Required<Place> | { path: string; url: string; name: string; size: number }
}

declare module '@/kit/storage' {
  interface Stored {
    /** Empty until the card is ready. A merged record is a favourite that is sent again. */
    shareData: ShareCard | MergeCard | ''
  }
}

let shares = 0

/**
 * Begins a share: the targets inside the app send the card stored here. One that still waits for its share code is
 * stored later with the returned function, which does nothing once another share has begun.
 */
export function beginShare(card: ShareCard | MergeCard | '' = '') {
  const own = ++shares
  storage.set('shareData', card)
  return (late: ShareCard | '') => void (own === shares && storage.set('shareData', late))
}

export interface ShareTarget {
  key: 'cxhy' | 'dtq' | 'qq' | 'weixin' | 'wxpyq' | 'poster' | 'qrcode' | 'complaint'
  text: string
  icon: string
  action: () => unknown
}

/** The standard share targets. They send a local picture or video if one is given, and otherwise `shareData`. */
export const shareTargets = (
  { picture, video }: { picture?: string; video?: string },
  toWechat: (to: WechatPlace) => unknown,
): ShareTarget[] => [
  {
    key: 'cxhy',
    text: '澄岫好友',
    icon: '/static/sharemenu/cxhy.png',
    action: () => openPage('pages/chat/mail/shareList', picture ? { poster: picture } : video ? { video } : {}),
  },
  {
    key: 'dtq',
    text: '澄岫朋友圈',
    icon: '/static/sharemenu/cxdt.png',
    action: () =>
      openPage(
        'pages/find/add-moment/add-moment',
        picture ? { posterUrl: picture } : video ? { video, type: 'video' } : { type: 'share' },
      ),
  },
  { key: 'weixin', text: '微信好友', icon: '/static/sharemenu/wx.png', action: () => toWechat('weixin') },
  { key: 'wxpyq', text: '朋友圈', icon: '/static/sharemenu/pyq.png', action: () => toWechat('wxpyq') },
]
