import { emojiPictures } from '../../services/cdn'
import { addSvg } from '../../services/cdn/drawing'
import { emoji } from '../../services/cdn/shapes'

/* CDN pictures for the home tab: banners, cards, notices and the landscapes of the second page. */

const addPicture = (path: string, width: number, height: number, content: string) =>
  addSvg(path, width, height, content, { type: 'image/png' })
const gradient = (id: string, stops: string[], more = 'x2="0" y2="1"') =>
  `<linearGradient id="${id}" ${more}>${stops.map((colour, i) => `<stop offset="${i / (stops.length - 1)}" stop-color="${colour}"/>`).join('')}</linearGradient>`

/** A repeatable pseudo-random number between 0 and 1. */
const random = (seed: number) => {
  const x = Math.sin(seed * 127.1) * 43758.5453
  return x - Math.floor(x)
}

/* ---- banners and cards ---- */

const banner = (name: string, [from, to]: string[], [title, text, button]: string[], [large, ...small]: string[]) =>
  addPicture(
    `banner/${name}.png`,
    1098,
    450,
    `<defs>${gradient('g', [from!, to!], 'x2="1" y2="0.6"')}</defs><rect width="1098" height="450" fill="url(#g)"/>
    <g fill="#fff"><circle cx="880" cy="200" r="300" opacity=".09"/><circle cx="880" cy="200" r="200" opacity=".12"/>
    <path opacity=".1" d="M0 450V370q150-90 300-30t320 10 478-60v160z"/>
    <text x="62" y="150" font-size="68" font-weight="700">${title}</text><text x="64" y="222" font-size="36" opacity=".9">${text}</text></g>
    ${button && `<rect x="62" y="272" width="${button.length * 34 + 72}" height="78" rx="39" fill="#fff"/><text x="98" y="323" font-size="34" font-weight="600" fill="${to}">${button}</text>`}
    ${emoji(large!, 710, 50, 330)}${small.map((one, i) => emoji(one, 640 + i * 330, 270 - i * 190, 120)).join('')}`,
  )
export const banners = {
  spring: banner(
    'spring',
    ['#ff8a5c', '#e8442e'],
    ['开春好物节', '会员价低至 5 折，满 199 减 30', '去看看'],
    ['shopping-bags', 'wrapped-gift', 'balloon'],
  ),
  tea: banner(
    'tea',
    ['#63b88f', '#25795a'],
    ['一杯春茶的来历', '跟着阿岚，去云岭茶山走一天', '听故事'],
    ['teapot', 'teacup-without-handle', 'herb'],
  ),
  card: banner(
    'card',
    ['#f4b94f', '#d97a1f'],
    ['9.9 元福利卡', '每月四张券，当天就能用', '领一张'],
    ['credit-card', 'ticket', 'star'],
  ),
  categories: banner(
    'categories',
    ['#4fb0c6', '#23708c'],
    ['按分类逛一逛', '吃的、用的、穿的都在这里', '全部分类'],
    ['basket', 'red-apple', 't-shirt'],
  ),
  points: banner(
    'points',
    ['#9d86ee', '#5f45b8'],
    ['积分兑好物', '2600 积分换一只保温杯', '去兑换'],
    ['thermos', 'coin', 'sparkles'],
  ),
  redPacket: banner(
    'redPacket',
    ['#f7704a', '#c9261a'],
    ['买伞领红包', '晴雨伞红包价 35 元', '领红包'],
    ['umbrella', 'red-envelope', 'coin'],
  ),
  group: banner(
    'group',
    ['#4fbcb0', '#1c7a78'],
    ['五人成团', '云雾绿茶 99 元，拼不中也有红包', '去拼团'],
    ['tin-of-green-tea', 'handshake', 'red-envelope'],
  ),
  partner: banner(
    'partner',
    ['#c79a5e', '#85562a'],
    ['合伙人专区', '土蜂蜜整箱起批，可存云仓', '去进货'],
    ['package', 'honey-pot', 'honeybee'],
  ),
  walk: banner(
    'walk',
    ['#6f9cf0', '#3552b8'],
    ['周六，一起环洱海', '早上八点，古城南门见', ''],
    ['sailboat', 'mountain', 'sun'],
  ),
}
emojiPictures.set('zozive_daz/static/shopping.png', 'globe-showing-asia-australia?bare')
emojiPictures.set('zozive_daz/static/story.png', 'sunrise-over-mountains?bare')

/* ---- notices ---- */

addPicture(
  'zozive_daz/static/base/signing.png',
  600,
  680,
  `<defs>${gradient('g', ['#fff', '#fff1e6'])}${gradient('b', ['#f2613f', '#e8442e'], 'x2="1"')}</defs>
  <rect width="600" height="680" rx="36" fill="url(#g)"/>${emoji('memo', 170, 60, 260)}
  <g text-anchor="middle"><text x="300" y="400" font-size="44" font-weight="700" fill="#1f2329">您有一份合约待签署</text>
  <text x="300" y="462" font-size="28" fill="#8a8f99">签署后即可享受合伙人权益</text>
  <rect x="110" y="530" width="380" height="92" rx="46" fill="url(#b)"/><text x="300" y="589" font-size="34" font-weight="600" fill="#fff">去签署</text></g>`,
)
addPicture(
  'zozive_daz/static/report/ticketToast3.png',
  600,
  720,
  `<defs>${gradient('g', ['#fff6e0', '#ffdca8'])}</defs>
  <path fill="url(#g)" d="M0 126a36 36 0 0 1 36-36h528a36 36 0 0 1 36 36v350a30 30 0 0 0 0 60v148a36 36 0 0 1-36 36H36a36 36 0 0 1-36-36V536a30 30 0 0 0 0-60z"/>
  <path stroke="#e9b877" stroke-width="3" stroke-dasharray="10 10" d="M48 506h504"/>${emoji('airplane-departure', 200, 0, 200)}`,
)
addPicture(
  'zozive_daz/static/report/ticketToast4.png',
  600,
  720,
  Array.from({ length: 34 }, (_, i) => {
    const [x, y, turn] = [random(i) * 600, random(i + 50) ** 2 * 620, random(i + 90) * 180]
    const colour = ['#e8442e', '#f6c956', '#5bb98c', '#6f9cf0'][i % 4]
    return `<rect x="${x.toFixed()}" y="${y.toFixed()}" width="9" height="20" rx="3" fill="${colour}" opacity=".8" transform="rotate(${turn.toFixed()} ${x.toFixed()} ${y.toFixed()})"/>`
  }).join(''),
)

/* ---- landscapes ---- */

/** A range of hills that fades into mist at its foot. */
function hills(i: number, y: number, height: number, colour: string, mist: string) {
  const points = Array.from({ length: 51 }, (_, at) => {
    const x = at * 15
    const up = [310, 140, 57].reduce(
      (sum, wave, k) => sum + Math.sin(x / (wave / 3) + random(i * 7 + k) * 6) / 2 ** k,
      0,
    )
    return `${x} ${(y - (height * (up + 1.75)) / 3.5).toFixed(1)}`
  })
  return `<linearGradient id="h${i}" gradientUnits="userSpaceOnUse" x1="0" x2="0" y1="${y - height}" y2="${y + 170}"><stop stop-color="${colour}"/><stop offset="1" stop-color="${mist}"/></linearGradient>
  <path fill="url(#h${i})" d="M0 1624V${points.map(point => point.split(' ')[1])[0]}L${points.join('L')}V1624z"/>`
}
interface Scene {
  sky: string[]
  light: { x: number; y: number; r: number; colour: string }
  /** Colours of the hill ranges, from far to near. */
  ranges: string[]
  mist: string
  stars?: number
}
const landscape = (name: string, { sky, light, ranges, mist, stars = 0 }: Scene, over = '') =>
  addPicture(
    `second/${name}.png`,
    750,
    1624,
    `<defs>${gradient('sky', sky)}<radialGradient id="glow"><stop stop-color="${light.colour}" stop-opacity=".55"/><stop offset="1" stop-color="${light.colour}" stop-opacity="0"/></radialGradient></defs>
    <rect width="750" height="1624" fill="url(#sky)"/>
    ${Array.from({ length: stars }, (_, i) => `<circle cx="${(random(i + 3) * 750).toFixed()}" cy="${(random(i + 300) * 800).toFixed()}" r="${(0.8 + random(i + 600) * 1.8).toFixed(1)}" fill="#fff" opacity="${(0.3 + random(i) * 0.6).toFixed(1)}"/>`).join('')}
    <circle cx="${light.x}" cy="${light.y}" r="${light.r * 5}" fill="url(#glow)"/><circle cx="${light.x}" cy="${light.y}" r="${light.r}" fill="${light.colour}"/>
    ${ranges.map((colour, i) => hills(i + name.length, 800 + i * 150, 330 - i * 40, colour, ranges[i + 1] ? mist : colour)).join('')}${over}`,
  )
const dawn: Scene = {
  sky: ['#f2b79b', '#f8d9bd', '#fdeedd'],
  light: { x: 520, y: 430, r: 62, colour: '#fff3dc' },
  ranges: ['#d9a79b', '#b98591', '#8d6a80', '#5d4e69', '#37384f'],
  mist: '#f3cdb6',
}
export const landscapes = {
  dawn: landscape('dawn', dawn),
  moon: landscape('moonlit', {
    sky: ['#101c3a', '#29406b', '#6482a6'],
    light: { x: 210, y: 380, r: 54, colour: '#fdf6df' },
    ranges: ['#4a6690', '#36517c', '#253c63', '#182a4a', '#0d1830'],
    mist: '#6f8fb4',
    stars: 90,
  }),
  clouds: landscape('clouds', {
    sky: ['#8fc3cf', '#c5e2e0', '#eef6ee'],
    light: { x: 560, y: 300, r: 50, colour: '#ffffff' },
    ranges: ['#a5cdc6', '#7db3aa', '#54948b', '#33736e', '#1b4d4d'],
    mist: '#e3f1ec',
  }),
  dusk: landscape('evening', {
    sky: ['#4b3a6b', '#b65d6d', '#f5a35f'],
    light: { x: 470, y: 500, r: 70, colour: '#ffe0a3' },
    ranges: ['#b5626a', '#8a4763', '#5f3558', '#3d2747', '#211a33'],
    mist: '#e58a62',
  }),
}
export const startPicture = landscape(
  'greeting',
  dawn,
  `<g text-anchor="middle" fill="#fff"><text x="375" y="1400" font-size="64" font-weight="700" letter-spacing="8">澄岫视界</text>
  <text x="375" y="1460" font-size="26" opacity=".85">澄岫数字新消费生活生态服务平台</text></g>`,
)
