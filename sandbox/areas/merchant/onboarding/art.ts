import { emojiPictures } from '../../../services/cdn'
import { addPicture, discs, type Colours } from '../../../services/cdn/drawing'
import { emoji } from '../../../services/cdn/shapes'

const folder = 'zozive_daz/static/business'

const states = { ing: 'hourglass-not-done', fail: 'cross-mark', success: 'check-mark-button' }
for (const [name, shape] of Object.entries(states)) emojiPictures.set(`${folder}/${name}.png`, `${shape}?bare`)

const text = (words: string, x: number, y: number, size: number, fill: string, weight = 700) =>
  `<text x="${x}" y="${y}" font-size="${size}" font-weight="${weight}" text-anchor="middle" fill="${fill}">${words}</text>`

/* Empty slots. Their content is centred, since slots of different shapes crop them. */
const slots = {
  shop: '点击上传',
  front: '上传正面照',
  behind: '上传反面照',
  yyzz: '上传营业执照',
  xkz: '上传经营许可证',
}
for (const [name, words] of Object.entries(slots)) {
  const size = name === 'shop' ? 56 : words.length > 5 ? 32 : 56
  const plus = `<path d="M372 ${170 - size}v${2 * size}M${372 - size} 170h${2 * size}" stroke="#b9bdc4" stroke-width="${size / 6}" stroke-linecap="round"/>`
  addPicture(
    `${folder}/${name}.jpg`,
    744,
    422,
    ['#f4f5f7', '#eceef1'],
    plus + text(words, 372, 200 + 2.2 * size, size, '#8a8f99', 400),
  )
}

/* Examples */
const sky: Colours = ['#e3f0ff', '#c8e2ff']
const lines = (x: number, y: number, width: number) =>
  [1, 0.7, 0.85]
    .map((part, i) => `<rect x="${x}" y="${y + i * 44}" width="${width * part}" height="16" rx="8" fill="#dcdde0"/>`)
    .join('')
const paper = '<rect x="112" y="46" width="520" height="330" rx="22" fill="#fff"/>'
const certificate = (title: string) =>
  `${paper}${text(title, 372, 134, 48, '#7a5418')}${lines(170, 190, 280)}<circle cx="540" cy="286" r="48" fill="none" stroke="#e8442e" stroke-width="7"/>`
const examples = {
  shop1: emoji('convenience-store', 202, 41, 340),
  front1: `${paper}${lines(160, 130, 230)}${emoji('bust-in-silhouette', 430, 110, 160)}`,
  behind1: `${paper}${text('居民身份证', 372, 160, 48, '#1f2329')}${lines(200, 220, 340)}`,
  yyzz1: certificate('营业执照'),
  xkz1: certificate('经营许可证'),
}
for (const [name, content] of Object.entries(examples)) addPicture(`${folder}/${name}.jpg`, 744, 422, sky, content)

/* The guide */
addPicture(
  `${folder}/guideTop.png`,
  750,
  860,
  ['#fbe19c', '#fdf6e3'],
  discs(375, 510, '#e0a53c') +
    text('开一家自己的店', 375, 230, 66, '#7a5418') +
    text('线上卖货 · 线下引客 · 一部手机全搞定', 375, 292, 28, '#7a5418', 400) +
    emoji('convenience-store', 225, 350, 300),
)
const benefits = [
  ['memo', '三步入驻', '填资料、传证照，几分钟完成申请'],
  ['busts-in-silhouette', '海量会员', '商城、本地、直播一起为你带客'],
  ['money-bag', '随时提现', '订单完成即入账，收支笔笔清楚'],
] as const
addPicture(
  `${folder}/guideBottom.png`,
  750,
  700,
  ['#fdf6e3', '#fdf6e3'],
  benefits
    .map(
      ([shape, title, words], i) =>
        `<g transform="translate(32 ${24 + i * 204})"><rect width="686" height="180" rx="28" fill="#fff"/>${emoji(shape, 40, 40, 100)}<text x="176" y="80" font-size="34" fill="#1f2329">${title}</text><text x="176" y="128" font-size="26" font-weight="400" fill="#8a8f99">${words}</text></g>`,
    )
    .join(''),
)
