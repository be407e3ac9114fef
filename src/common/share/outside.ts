// Sharing to other apps. Each call answers whether it was sent and never rejects: a phone that can't has said so.
import { settings } from '@/config/settings'
import { shareToWechat, type WechatShare } from '@/kit/device'
import { phone } from '@/kit/native'
import { shareImg } from '../pictures/address'

declare module '@/kit/native' {
  interface Asks {
    qqShare: { send: QqShare; reply: boolean }
  }
}

export type WechatPlace = WechatShare['to']
/** A picture, or with `url` a link that the picture and the texts describe. */
export type QqShare = Pick<WechatShare, 'image' | 'url' | 'title' | 'summary'>

export interface WechatCard {
  title: string
  image: string
  /** The mini program's page. */
  path: string
}
/** A finished picture to share on WeChat. */
export interface SharedPicture {
  type: WechatPlace
  url: string
}

const toWechat = (share: WechatShare) => shareToWechat(share).catch(() => false)
export const shareToQq = (share: QqShare) => phone.ask('qqShare', share).catch(() => false)

/** The copy of a picture that fits a WeChat card. */
export const cardPicture = (address: string) => shareImg(address, 500, 400, 'fill')

/** Sends the card of a mini program's page to a WeChat chat, with the web site as fallback. */
export const sendWechatCard = (card: WechatCard) =>
  toWechat({
    ...card,
    kind: 'card',
    to: 'weixin',
    url: settings.web,
    program: settings.miniProgram,
    preview: settings.test,
  })

export const sendWechatPicture = ({ type, url }: SharedPicture) => toWechat({ kind: 'image', to: type, image: url })

/** Sends a web link to QQ, a WeChat chat or the WeChat moments. */
export const shareLink = (to: WechatPlace | 'qq', link: QqShare & { url: string }) =>
  to === 'qq' ? shareToQq(link) : toWechat({ kind: 'link', to, ...link })
