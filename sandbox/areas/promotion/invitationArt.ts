/*
 * Registers three share pictures in one layout, with a title and a line of text above a large
 * drawing.
 */
import { addPicture, discs } from '../../services/cdn/drawing'
import { emoji } from '../../services/cdn/shapes'

/** The picture of an invitation's card in WeChat. */
const addInvitationPicture = (path: string, title: string, line: string, drawing: string) =>
  addPicture(
    `zozive_daz/static/${path}`,
    500,
    400,
    ['#f7804f', '#d9341f'],
    `${discs(470, 380, '#fff')}${emoji(drawing, 270, 170, 210)}
    <text x="36" y="104" font-size="58" fill="#fff">${title}</text><text x="38" y="156" font-size="26" fill="#fbe7b2">${line}</text>`,
  )

// Text isn't wrapped, so it has to fit: 12 full-width characters at size 26 take about 312 units
// and end near x = 350 of 500.
addInvitationPicture('ypjz/share.png', '一拼就赚', '就差你了，拼不中也有红包', 'handshake')
addInvitationPicture('hbhl/invite.png', '红包壕礼', '送你一个现金红包', 'red-envelope')
addInvitationPicture('activity/free/shareBg.png', '9.9福利卡', '免费福礼大派送', 'wrapped-gift')
