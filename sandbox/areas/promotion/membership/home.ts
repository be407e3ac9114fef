/*
 * Builds the membership landing page in one response: banner, rights, gifts to draw, a gift
 * already won and the terms for joining. It also works without a signed-in visitor, in which case
 * the parts about a person are null. The pictures are drawn once when the module loads, and the
 * handler then fits them to the origin of the request.
 */
import type { Handlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { people, picture } from '../../../core/people'
import { addPicture, discs } from '../../../services/cdn/drawing'
import { emoji } from '../../../services/cdn/shapes'
import { giftDraw, giftPicture, wonGift } from './gifts'
import { invitationCodeOf, isMember, membershipPrice } from './members'

const night: [string, string] = ['#3a3026', '#17140f']
const banner = addPicture(
  'vip/banner.png',
  750,
  324,
  night,
  discs(640, 110, '#f6c956') + emoji('gem-stone', 560, 40, 160),
)
const winBackground = addPicture(
  'vip/win.png',
  608,
  256,
  night,
  discs(304, 128, '#f6c956') + emoji('party-popper', 16, 130, 110) + emoji('sparkles', 496, 16, 96),
)
/**
 * The last digit of #fff0 is the alpha, so the ground is transparent and just the text shows.
 */
const winHeadline = addPicture(
  'vip/win-text.png',
  448,
  128,
  ['#fff0', '#fff0'],
  '<text x="224" y="88" font-size="68" text-anchor="middle" fill="#fbe7b2">恭喜中奖</text>',
)

/**
 * Order matters: the short list of rights takes the first four across both groups, which is three
 * from the first and one from the second.
 */
const rightsByGroup: Record<string, [name: string, emoji: string, intro: string][]> = {
  购物权益: [
    ['会员专享价', 'label', '商城自营好物按会员价结算'],
    ['开卡好礼', 'wrapped-gift', '转盘抽一件礼品，开通后免费领取'],
    ['分享有奖', 'money-bag', '好友通过你的分享下单，你得佣金'],
  ],
  服务权益: [
    ['专属客服', 'headphone', '售后问题优先处理'],
    ['活动优先', 'admission-tickets', '社群活动提前报名'],
  ],
}

export const homeActions = {
  'vip/home': (_, { visitor, origin }) => {
    const groups = Object.entries(rightsByGroup).map(([name, rights]) => ({
      name,
      children: rights.map(([name, icon, intro]) => ({ name, intro, image: picture(`pic/${icon}.png?bare`, origin) })),
    }))
    // Newcomers get no default invitation code. Others, including visitors who are not signed in,
    // get that of user 3, 880003.
    return {
      head: {
        banner: picture(banner, origin),
        image: picture('pic/crown.png?bare', origin),
        name: '超级会员',
        intro: `¥${membershipPrice / 100} 开通，享会员价，送开卡礼`,
      },
      rights: groups.flatMap(group => group.children).slice(0, 4),
      rights_all: groups,
      slogan: '转一转，开卡好礼带回家',
      vip_info: visitor && isMember(visitor) ? { vip_level: 1 } : null,
      gift_arr: giftDraw.shown().map(({ id, title }) => ({ gift_id: id, title, image: giftPicture(id, origin) })),
      win_gift: visitor ? wonGift(visitor, origin) : null,
      win_conf: { win_bg_image: picture(winBackground, origin), win_text_image: picture(winHeadline, origin) },
      open_conf: {
        price: yuan(membershipPrice),
        default_invitation_code: visitor?.newcomer ? null : invitationCodeOf(people.get(3)!),
      },
    }
  },
} satisfies Partial<Handlers>
