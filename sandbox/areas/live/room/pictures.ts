/*
 * Fills the sandbox's CDN with the live room's pictures as soon as it is imported. Five paths are
 * mapped to emoji pictures, and four more are drawn as SVG through one helper. Nothing is
 * exported, so the module works only through the side effects of its import.
 */
import { emojiPictures } from '../../../services/cdn'
import { addSvg } from '../../../services/cdn/drawing'
import { emoji } from '../../../services/cdn/shapes'

// The loop variable hides the imported `emoji` function, but only inside this loop; the drawings
// below call the function.
for (const [name, emoji] of Object.entries({
  'kiss.gif': 'face-blowing-a-kiss',
  'coffee.png': 'hot-beverage',
  'redbag-2.png': 'red-envelope',
  'heart.png': 'sparkling-heart',
  'red.png': 'red-envelope',
}))
  emojiPictures.set(`zozive_daz/static/live/${name}`, `${emoji}?bare`)

/**
 * With a middle anchor, a text's x is its centre: x="291" centres a line on the 582 wide card.
 */
const addPicture = (path: string, width: number, height: number, content: string) =>
  addSvg(path, width, height, content, { attributes: 'font-weight="700" text-anchor="middle"' })

addPicture(
  'zozive_daz/static/live/sign1.png',
  582,
  594,
  `<rect y="90" width="582" height="504" rx="36" fill="#fff"/>${emoji('spiral-calendar', 181, 0, 220)}
  <text x="291" y="310" font-size="44" fill="#1f2329">主播发起了签到</text>
  <text x="291" y="372" font-size="28" font-weight="400" fill="#8a8f99">点一下，让主播知道你在</text>
  <rect x="81" y="444" width="420" height="96" rx="48" fill="#e8442e"/><text x="291" y="504" font-size="34" fill="#fff">立即签到</text>`,
)
addPicture(
  'zozive_daz/static/live/sign.png',
  570,
  570,
  `<rect y="90" width="570" height="480" rx="36" fill="#fff"/>${emoji('spiral-calendar', 175, 0, 220)}`,
)
addPicture(
  'zozive_daz/static/live/noAuth.png',
  590,
  295,
  `<path fill="#fdeeeb" d="M0 0h590v295H0z"/>${emoji('video-camera', 190, 40, 200)}${emoji('locked', 330, 150, 100)}`,
)
// The room of anchor 1701 names this path as its notice picture, so both must change together.
addPicture(
  'live/notice.png',
  360,
  480,
  `<path fill="#fdf6e3" d="M0 0h360v480H0z"/><text x="180" y="84" font-size="56" fill="#7a5418">今日茶单</text>
  ${emoji('teapot', 110, 106, 140)}
  <g font-size="38" fill="#7a5418"><text x="180" y="310">20:00 云雾绿茶</text><text x="180" y="370">20:30 古树普洱</text><text x="180" y="430" fill="#e8442e">21:00 红包雨</text></g>`,
)
