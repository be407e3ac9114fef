/*
 * Draws pictures as SVG and registers them under CDN paths while the module loads. The two-colour
 * ground is shared by the posters, the update dialog and the invitations. Mapping the invitation
 * rows does two jobs at once: it registers each poster and leaves its path in the list. The
 * handler later turns those paths into addresses for the caller's origin.
 */
import type { Handlers } from '../../core/handlers'
import { picture } from '../../core/people'
import { addSvg } from '../../services/cdn/drawing'
import { emoji, iconShape } from '../../services/cdn/shapes'

/* ---- CDN pictures for sharing: poster backgrounds and the pictures of two dialogs ---- */

const text = (words: string, x: number, y: number, size: number, more = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" ${more}>${words}</text>`

/**
 * Circles, titles and the posters' card name no fill, so they depend on the white one passed here.
 */
const addPicture = (path: string, width: number, height: number, content: string) =>
  addSvg(path, width, height, content, { attributes: 'fill="#fff"' })

/** A two-colour gradient with light circles in the corners. */
const background = (from: string, to: string) =>
  `<defs><linearGradient id="g" x2=".6" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient></defs>
  <rect width="100%" height="100%" fill="url(#g)"/>
  <circle cx="100%" cy="0" r="240" fill-opacity=".1"/><circle cx="100%" cy="0" r="150" fill-opacity=".1"/>
  <circle cx="0" cy="78%" r="200" fill-opacity=".07"/>`

/** A poster's ground, with a white card from `top` on for what the app draws there. */
const posterBackground = (kind: string, from: string, to: string, top: number, content = '') =>
  addPicture(
    `common/qrcode/qrcode_bg_${kind}.png`,
    630,
    780,
    `${background(from, to)}<rect x="60" y="${top}" width="510" height="${700 - top}" rx="24"/>${content}
    ${text('澄岫视界 · 好物与好友', 315, 748, 22, 'text-anchor="middle" fill-opacity=".85"')}`,
  )
// With `top` at 182 the card is 700 - 182 = 518 high and ends at y = 700, clear of the footer text
// at 748. The dashed line runs from x = 100 to 530, inside the card's 60 to 570.
posterBackground('goods', '#f2714f', '#d9341f', 182, '<path d="M100 431h430" stroke="#e4e6ea" stroke-dasharray="6 6"/>')
posterBackground('shop', '#f0883e', '#d9461f', 182)
// The headline's baseline at y = 112 has to stay above the card, which begins at 180 here.
posterBackground(
  'user',
  '#f2714f',
  '#c92a1c',
  180,
  text('邀请您加入澄岫视界', 315, 112, 38, 'text-anchor="middle" font-weight="600"'),
)
// The clip path leaves the top 24 units empty and rounds the panel's upper corners. The rocket
// comes after the clipped group, so it isn't cut off where it rises above the panel.
addPicture(
  'cxsj/update.png',
  308,
  168,
  `<defs><clipPath id="c"><path d="M0 40a16 16 0 0 1 16-16h276a16 16 0 0 1 16 16v128H0z"/></clipPath></defs>
  <g clip-path="url(#c)">${background('#f58a5e', '#e8442e')}<path d="M0 150c60-26 110 4 160-8s100-20 148 0v26H0z"/></g>
  ${emoji('rocket', 192, 0, 104)}${text('发现新版本', 24, 76, 26, 'font-weight="600"')}`,
)
addPicture(
  'zozive_daz/static/sharemenu/qrcode.png',
  144,
  144,
  `<svg viewBox="0 0 24 24" color="#3d4450">${iconShape('qr-code-line')}</svg>`,
)

/* ---- invitation posters; the app draws the QR code below y = 560 ---- */

const invitations = [
  ['#f58a5e', '#d9341f', 'shopping-bags', '逛一逛 有惊喜', '好物会员价，邻里都在买'],
  ['#5bb98c', '#1f7a5c', 'teacup-without-handle', '来山里 喝杯茶', '和新朋友聊聊今年的春茶'],
  ['#6f9cf0', '#3552b8', 'snow-capped-mountain', '一起看 好风景', '直播、短视频，天天有新鲜'],
  ['#f3b54a', '#d9761f', 'wrapped-gift', '送你一份 见面礼', '新人福利，注册即领'],
  ['#b58ae8', '#6a3fb0', 'party-popper', '周末活动 等你来', '读书、采茶、徒步，带上家人'],
].map(([from, to, drawing, title, line], i) => {
  // File names count from 1: the row at index 0 becomes `invitation/1.png`, the one at index 4
  // `invitation/5.png`.
  const path = `invitation/${i + 1}.png`
  addPicture(
    path,
    460,
    816,
    `${background(from!, to!)}${text('澄岫视界', 36, 64, 22, 'fill-opacity=".85"')}
    ${text(title!, 36, 136, 42, 'font-weight="700"')}${text(line!, 36, 178, 21, 'fill-opacity=".9"')}${emoji(drawing!, 90, 236, 280)}`,
  )
  return path
})

/**
 * A mark other than the invitation slide's gets an empty list and no refusal. Addresses are built
 * per request because they depend on the origin.
 */
export const adActions = {
  'Adszone/getAdsByMark': ({ mark }, { origin }) => ({
    data: mark === 'invitation_code_slide_01' ? invitations.map(path => ({ imageurl: picture(path, origin) })) : [],
  }),
} satisfies Partial<Handlers>
