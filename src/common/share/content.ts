import type { ShareCard } from '.'
import { cardPicture, type WechatCard } from './outside'

/** What `<ContentShare>` offers of something that is shared without a share code. */
export interface SharedContent {
  /** What chats and moments inside the app get. */
  card: Omit<ShareCard, 'codeNew'>
  wechat: WechatCard
  /** The text of the QR code; left out: none is offered. */
  qrcode?: string
  /** The app draws the code itself; otherwise the host does. */
  drawsCode?: boolean
}

/** Content whose WeChat card has the same title as the app's own, and a path from the table below. */
interface PlainContent extends Pick<ShareCard, 'title' | 'image' | 'intro'> {
  source: keyof typeof cardPaths
  /** A chapter's is its book's id and its own, joined by ",". */
  id: ShareCard['id']
  /** For the WeChat card, if it doesn't show `image`. */
  wechatImage?: string
  /** The partner application that a contract belongs to. */
  aid?: string | number
}
type Ids = { id: string | number; aid?: string | number }

/** The mini program's page for each source. */
const cardPaths = {
  book: ({ id }: Ids) => `/pagesBook/read?id=${id}`,
  chapter: ({ id }: Ids) => `/pagesBook/read?id=${String(id).replace(',', '&cid=')}`,
  story: ({ id }: Ids) => `/pagesBook/story/detail?id=${id}`,
  noticeDetail: ({ id }: Ids) => `/pagesBase/base/notice/detail?id=${id}`,
  noticeRich: ({ id }: Ids) => `/pagesBase/base/notice/rich?id=${id}`,
  community: () => '/pagesUser/rereda/index',
  classIntegral: () => '/pagesUser/rereda/class',
  partnerIntegral: () => '/pagesUser/rereda/partnerList',
  trainIntegral: () => '/pagesUser/rereda/train',
  contract: ({ id, aid }: Ids) =>
    `/pagesTools/contract/contractDetail?id=${id}&ts=${Math.floor(Date.now() / 1000)}` +
    (aid ? `&aid=${aid}&source=partner` : ''),
}

export const contentShare = ({ wechatImage, aid, ...card }: PlainContent): SharedContent => ({
  card,
  wechat: {
    title: card.title,
    image: cardPicture(wechatImage ?? card.image),
    path: cardPaths[card.source]({ id: card.id, aid }),
  },
})
