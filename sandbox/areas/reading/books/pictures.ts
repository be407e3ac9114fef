/*
 * Draws the pictures of the book pages and registers them on import: a cover for every book in the
 * catalogue, then the fixed banners, badges and payment pictures. Covers are computed from name,
 * author and hue, so a new book needs no artwork. The same cover markup is reused at smaller
 * scales in the fanned group.
 */
import { emojiPictures } from '../../../services/cdn'
import { addSvg } from '../../../services/cdn/drawing'
import { lineIcon } from '../../../services/cdn/shapes'
import { books, coverPath, type StoredBook } from './catalogue'

const addPicture = (file: string, width: number, height: number, content: string) =>
  addSvg(`zozive_daz/static/book/${file}`, width, height, content)

/**
 * The x is the middle of the text and the y its baseline.
 */
const label = (text: string, x: number, y: number, size: number, color: string) =>
  `<text x="${x}" y="${y}" font-size="${size}" font-weight="700" text-anchor="middle" fill="${color}">${text}</text>`
/**
 * The id is the same in every picture, so a picture can hold one such gradient, and whatever fills
 * with url(#g) needs it in the same markup.
 */
const gradient = (from: string, to: string, direction = 'x2="1" y2="1"') =>
  `<linearGradient id="g" ${direction}><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>`
const ground = '<rect width="100%" height="100%" fill="url(#g)"/>'

/** A thread-bound cover of 300 × 400, with the title running down a paper slip. */
function cover({ name, author, hue }: StoredBook) {
  // Letters sit 56 apart until the name gets too long for the slip: four would allow 66 and are
  // capped at 56, while six get 264 / 6 = 44. The slip is thus at most 304 high and ends at 328,
  // above the author's line.
  const step = Math.min(56, 264 / name.length)
  const title = [...name].map((letter, at) => label(letter, 226, 36 + step * (at + 1), step * 0.84, '#2b2622'))
  const slipHeight = step * name.length + 40
  return `<rect width="300" height="400" fill="hsl(${hue} 34% 34%)"/>
    <circle cx="110" cy="${150 + (hue % 60)}" r="30" fill="#fbe7b2" opacity=".55"/>
    <path d="M0 320q70-${80 + (hue % 50)} 140-30t160-10v120H0z" fill="hsl(${hue} 34% 27%)"/>
    <path d="M0 350q110-50 190-10t110-20v80H0z" fill="hsl(${hue} 34% 21%)"/>
    <path d="M30 0v400M0 50h30M0 150h30M0 250h30M0 350h30" stroke="#f5ecd7" stroke-width="2.5" opacity=".7"/>
    <rect x="188" y="24" width="76" height="${slipHeight}" fill="#f8f1de"/>
    <rect x="193" y="29" width="66" height="${slipHeight - 10}" fill="none" stroke="#2b2622" stroke-width="1.5"/>
    ${title.join('')}<text x="48" y="378" font-size="21" fill="#f5ecd7">${author}</text>`
}
// The path comes from the catalogue's own function, which the book details also use for the
// thumbnail.
for (const book of books) addSvg(coverPath(book), 300, 400, cover(book))

/** Three books, fanned out over 600 × 400. */
const fannedBooks = (
  [
    [books[1]!, 'translate(40 110) rotate(-12) scale(.66)'],
    [books[2]!, 'translate(366 68) rotate(12) scale(.66)'],
    [books[0]!, 'translate(180 30) scale(.8)'],
  ] as const
)
  .map(([book, transform]) => `<g transform="${transform}">${cover(book)}</g>`)
  .join('')

// SVG paints in order, so the first book, listed last, lies in front of the two tilted ones.
addPicture('book.png', 600, 400, fannedBooks)
addPicture(
  'bookTopBg.png',
  750,
  250,
  `${gradient('#fbdcd5', '#f2f2f2', 'x2="0" y2="1"')}${ground}${lineIcon('book-open-fill', 570, 70, 160, '#ffffff99')}`,
)
// The last two digits of an eight-digit colour are its opacity: 14 is 20 of 255, about 8%, which
// leaves the large book a faint mark.
addPicture(
  'vipBg.png',
  900,
  176,
  `${gradient('#41352a', '#181818')}${ground}${lineIcon('vip-crown-2-fill', 30, 36, 44, '#f6c956')}${label('VIP年卡', 160, 72, 38, '#fbe7b2')}${lineIcon('book-open-fill', 500, 30, 170, '#fbe7b214')}`,
)
addPicture(
  'vipBg1.png',
  700,
  336,
  `${gradient('#fdf0cf', '#e9bd62')}${ground}<circle cx="600" cy="200" r="190" fill="#fff" opacity=".18"/>${lineIcon('vip-crown-2-fill', 480, 90, 170, '#7a541833')}`,
)
// A corner radius of 20, half the height, makes the badge a pill.
addPicture(
  'vip.png',
  80,
  40,
  `<rect width="80" height="40" rx="20" fill="#181818"/>${label('VIP', 40, 29, 24, '#f6c956')}`,
)
addPicture(
  'openVip.png',
  160,
  160,
  `${gradient('#41352a', '#181818')}<circle cx="80" cy="80" r="76" fill="url(#g)" stroke="#f6c956" stroke-width="4"/>${lineIcon('vip-crown-2-fill', 52, 26, 56, '#f6c956')}${label('开通年卡', 80, 116, 27, '#fbe7b2')}`,
)
// A shelf board in three layers: the top narrows towards the back, the front edge lies under it,
// and a shadow fades out below.
addPicture(
  'jia.png',
  660,
  40,
  `${gradient('#00000030', '#00000000', 'x2="0" y2="1"')}<path d="M18 0h624l18 10H0z" fill="#e6c393"/><path d="M0 10h660v14H0z" fill="#c8965a"/><path d="M8 24h644v16H8z" fill="url(#g)"/>`,
)
// Scaled by .57 the group is 342 × 228. Offset by 133 and 28 it is centred in the 608 and ends
// exactly at the lower edge of 256.
addPicture(
  'bookPay1.png',
  608,
  256,
  `${gradient('#fbe7b2', '#fff', 'x2="0" y2="1"')}${ground}<g transform="translate(133 28) scale(.57)">${fannedBooks}</g>`,
)
// It draws its own rounded rectangle instead of the shared ground, so the corners stay
// transparent.
addPicture(
  'bookPay.png',
  480,
  528,
  `${gradient('#fbe7b2', '#fff', 'x2="0" y2="1"')}<rect width="480" height="528" rx="32" fill="url(#g)"/>${lineIcon('checkbox-circle-fill', 140, 80, 200, '#c8963e')}${label('购买成功', 240, 370, 48, '#1f2329')}${label('月读卡已生效，继续阅读吧', 240, 434, 28, '#8a8f99')}`,
)
// These two use ready emoji instead of drawings. They bypass the helper, so the folder has to be
// written out.
emojiPictures.set('zozive_daz/static/book/bookTips.png', 'books?bare')
emojiPictures.set('zozive_daz/static/book/book1.png', 'open-book')
