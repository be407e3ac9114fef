import { shareToWechat, type ShareCard } from '.'
import { shareImg } from '../app'

/** A piece of content that is shared without a share code. */
export interface SharedContent extends Pick<ShareCard, 'title' | 'image' | 'intro'> {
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

/** Sends the card of a mini program's page to a WeChat chat. A phone that can't has told the user so. */
export const sendPageCard = ({ title, image, path }: { title: string; image: string; path: string }) =>
  shareToWechat({ kind: 'card', to: 'weixin', title, image: shareImg(image, 500, 400, 'fill'), path }).catch(
    () => false,
  )

export const sendContentCard = (content: SharedContent) =>
  sendPageCard({
    title: content.title,
    image: content.wechatImage ?? content.image,
    path: cardPaths[content.source](content),
  })
