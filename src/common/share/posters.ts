import { imgUrl } from '../pictures/address'
import { drawOn, type Item } from './canvas'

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

/* Positions are pixels of the host's background for each kind. A text's `y` is the middle of its line. */

type Text = Extract<Item, { kind: 'text' }>
const text = (text: string, x: number, y: number, size: number, color: string, more: Partial<Text> = {}): Item => ({
  kind: 'text',
  text,
  x,
  y,
  size,
  color,
  lineHeight: 34,
  ...more,
})
const code = (text: string, x: number, y: number, width: number): Item => ({ kind: 'code', text, x, y, width })
const picture = (src: string, x: number, y: number, side: number, round = 0): Item => ({
  kind: 'picture',
  src,
  x,
  y,
  width: side,
  height: side,
  round,
})
const hint = (x: number) => text('请打开微信扫一扫', x, 650, 24, '#4D4D4D', { align: 'center' })

/** The sharer's details at the top of a goods or shop poster. */
const head = ({ avatar, nickname, mobile, phrase = '' }: ShareObj['user'], x: number, y: number) => [
  picture(avatar, x, y, 80, 40),
  text(nickname, 171, 86, 26, '#F5F5F5', { width: 100 }),
  text(mobile || '', 290, 86, 22, '#FFC53E'),
  text(phrase, 171, 122, 20, '#F5F5F5'),
]

const items: Record<PosterKind, (shared: ShareObj) => Item[]> = {
  goods({ user, goods }) {
    const { gd_main_figure, g_long_title, g_member_discount, g_price, share_url } = goods!
    return [
      code(share_url, 232, 456, 166),
      hint(315),
      ...head(user, 74, 64),
      picture(gd_main_figure, 100, 212, 194),
      text(g_long_title, 310, 226, 24, '#4D4D4D', { width: 220, lines: 2 }),
      text('会员:', 310, 368, 18, '#EB4A42'),
      text('￥', 353, 368, 16, '#EB4A42'),
      text(`${g_member_discount}`, 370, 364, 25, '#EB4A42', { bold: true }),
      text(`原价:￥${g_price}`, 310, 394, 16, '#A0A0A0'),
    ]
  },
  shop({ user, shop }) {
    const { shop_main_image, shop_name, share_url } = shop!
    return [
      code(share_url, 207, 400, 216),
      hint(317),
      ...head(user, 73, 65),
      picture(shop_main_image, 253, 215, 124),
      text(shop_name, 237, 357, 26, '#414141', { width: 293 }), // a longer name would run off the card
    ]
  },
  user({ user: { avatar, nickname, mobile, share_url = '', user_vip } }) {
    const membership: Item[] = user_vip
      ? [
          { kind: 'picture', src: '/static/share-money/vip.png', x: 390, y: 309, width: 88, height: 26 },
          text(`服务码：${user_vip.invitation_code}`, 231, 356, 22, '#666666'),
        ]
      : []
    return [
      code(share_url, 226, 435, 178),
      hint(317),
      picture(avatar, 270, 209, 90, 45),
      text(nickname, 250, 320, 26, '#333333', { bold: true, width: 130 }),
      ...(mobile ? [text(`手机号：${mobile}`, 189, 394, 22, '#666666')] : []),
      ...membership,
    ]
  },
}

export const drawPoster = (kind: PosterKind, shared: ShareObj) =>
  drawOn(imgUrl(`common/qrcode/qrcode_bg_${kind}.png`), () => items[kind](shared))
