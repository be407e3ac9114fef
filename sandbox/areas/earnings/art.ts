import { documents, emojiPictures } from '../../services/cdn'
import { emojiShape } from '../../services/cdn/shapes'

type Colours = [from: string, to: string]

/** Puts a picture with a diagonal gradient behind `content` on the CDN, and returns its path. */
function addPicture(path: string, width: number, height: number, [from, to]: Colours, content = '') {
  documents.set(path, {
    type: 'image/svg+xml',
    text: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" font-family="PingFang SC, Noto Sans CJK SC, sans-serif" font-weight="700"><linearGradient id="ground" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient><path fill="url(#ground)" d="M0 0h${width}v${height}H0z"/>${content}</svg>`,
  })
  return path
}
const emoji = (name: string, x: number, y: number, side: number) =>
  `<svg x="${x}" y="${y}" width="${side}" height="${side}" viewBox="0 0 32 32">${emojiShape(name)}</svg>`
const discs = (x: number, y: number, fill: string) =>
  `<g fill="${fill}" opacity=".12"><circle cx="${x}" cy="${y}" r="190"/><circle cx="${x}" cy="${y}" r="120"/></g>`

export const honourBanner = (name: string, title: string, text: string, colours: Colours) =>
  addPicture(
    `honour/banner-${name}.png`,
    670,
    282,
    colours,
    `${discs(540, 140, '#fff')}${emoji(name, 460, 60, 160)}<g fill="#fff"><text x="44" y="134" font-size="52">${title}</text><text x="44" y="190" font-size="26" font-weight="400">${text}</text></g>`,
  )

export const honourCover = (name: string, title: string) =>
  addPicture(
    `honour/${name}.png`,
    340,
    260,
    ['#fffaf0', '#fbe2b4'],
    `${emoji(name, 110, 36, 120)}<text x="170" y="212" font-size="34" text-anchor="middle" fill="#7a5418">${title}</text>`,
  )

const folder = 'zozive_daz/static/statistics'
addPicture(`${folder}/income.png`, 750, 400, ['#fa7751', '#e8442e'], discs(660, 330, '#fff'))
addPicture(`${folder}/honourListBg.png`, 702, 248, ['#fff', '#fdf1d6'], discs(690, 240, '#e0a53c'))
emojiPictures.set(`${folder}/add1.png`, 'fire?bare')
emojiPictures.set(`${folder}/kaohe.gif`, 'bullseye?bare')
