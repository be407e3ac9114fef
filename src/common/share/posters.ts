import { colors } from '@/kit/colors'
import { imgUrl } from '../pictures/address'
import type { Drawing, Item } from './canvas'

/** A poster's content: `user` alone, or with `goods` or `shop`. */
export interface ShareObj {
  user: {
    avatar: string
    nickname: string
    /** Empty or null for a user who registered by e-mail. */
    mobile: string | null
    phrase?: string
    share_url?: string
    user_vip?: { invitation_code: string } | null
  }
  goods?: {
    gd_main_figure: string
    g_long_title: string
    /** The member price; `g_price` is the regular one. */
    g_member_discount: string | number
    g_price: string | number
    share_url: string
  }
  shop?: { shop_main_image: string; shop_name: string; share_url: string }
}
export type PosterKind = 'goods' | 'shop' | 'user'

const width = 630
const center = width / 2
const grey = '#7d828c'
const { ink, accent } = colors

/** A white card on the poster kind's background. */
const background = (kind: PosterKind, height: number, top: number): Item[] => [
  { kind: 'picture', src: imgUrl(`common/qrcode/qrcode_bg_${kind}.png`), color: accent, x: 0, y: 0, width, height },
  { kind: 'box', color: '#fff', x: 32, y: top, width: width - 64, height: height - top - 32, round: 28 },
]
const portrait = (src: string, x: number, y: number, side: number): Item[] => [
  { kind: 'box', color: '#fff', x: x - 5, y: y - 5, width: side + 10, height: side + 10, round: side / 2 + 5 },
  { kind: 'picture', src, x, y, width: side, height: side, round: side / 2 },
]
const centered = (text: string, y: number, size: number, color: string, x = center): Item => ({
  kind: 'text',
  align: 'center',
  text,
  x,
  y,
  size,
  color,
  bold: size > 30,
  width: 480,
})
const code = (text: string, x: number, y: number, side: number, size: number): Item[] => [
  { kind: 'code', text, x, y, width: side },
  centered('请打开微信扫一扫', y + side + size * 1.5, size, '#4d4d4d', x + side / 2),
]

/** The sharer's details above the card, and the card's main picture. */
const head = ({ avatar, nickname, mobile, phrase = '' }: ShareObj['user'], src: string, height: number): Item[] => [
  ...portrait(avatar, 48, 44, 88),
  { kind: 'text', text: nickname, x: 158, y: 70, size: 30, color: '#fff', bold: true, width: 230 },
  { kind: 'text', text: mobile || '', x: 582, y: 70, size: 24, color: '#ffe3a3', align: 'right' },
  { kind: 'text', text: phrase, x: 158, y: 114, size: 22, color: '#f5f5f5', width: 424 },
  { kind: 'picture', src, x: 52, y: 188, width: width - 104, height, round: 16 },
]

function goodsPoster({ user, goods }: ShareObj): Drawing {
  const { gd_main_figure, g_long_title, g_member_discount, g_price, share_url } = goods!
  const height = 1020
  return {
    width,
    height,
    items: [
      ...background('goods', height, 168),
      ...head(user, gd_main_figure, 526),
      { kind: 'text', text: g_long_title, x: 56, y: 764, size: 28, color: ink, width: 330, lines: 2, lineHeight: 42 },
      { kind: 'text', text: '会员:', x: 56, y: 872, size: 22, color: accent },
      { kind: 'text', text: '￥', x: 108, y: 872, size: 26, color: accent },
      { kind: 'text', text: `${g_member_discount}`, x: 134, y: 866, size: 46, color: accent, bold: true },
      { kind: 'text', text: `原价:￥${g_price}`, x: 56, y: 922, size: 22, color: grey },
      ...code(share_url, 418, 746, 156, 19),
    ],
  }
}

function shopPoster({ user, shop }: ShareObj): Drawing {
  const { shop_main_image, shop_name, share_url } = shop!
  const height = 1020
  return {
    width,
    height,
    items: [
      ...background('shop', height, 168),
      ...head(user, shop_main_image, 394),
      centered(shop_name, 634, 36, ink),
      ...code(share_url, center - 118, 682, 236, 22),
    ],
  }
}

function userPoster({ user: { avatar, nickname, mobile, share_url = '', user_vip } }: ShareObj): Drawing {
  const height = 820
  const membership: Item[] = user_vip
    ? [
        { kind: 'picture', src: '/static/share-money/vip.png', x: center - 44, y: 186, width: 88, height: 26 },
        centered(`服务码：${user_vip.invitation_code}`, 292, 22, grey),
      ]
    : []
  return {
    width,
    height,
    items: [
      ...background('user', height, 140),
      ...portrait(avatar, center - 60, 76, 120),
      centered(nickname, 244, 34, ink),
      ...membership,
      ...(mobile ? [centered(`手机号：${mobile}`, user_vip ? 326 : 300, 22, grey)] : []),
      ...code(share_url, center - 160, 368, 320, 24),
    ],
  }
}

export const posters: Record<PosterKind, (shared: ShareObj) => Drawing> = {
  goods: goodsPoster,
  shop: shopPoster,
  user: userPoster,
}
