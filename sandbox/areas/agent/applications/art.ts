/*
 * Draws the pictures for the purchase applications while the module loads: two banners for the
 * home screen and a sample business licence for the seeded shops. Each constant holds what the
 * drawing call returned, which other code uses as a picture path.
 */
import { addPicture } from '../../../services/cdn/drawing'
import { emoji } from '../../../services/cdn/shapes'
import { addBanner } from '../../activity/art'

export const banners = [
  addBanner('agent/stocking.jpg', 300, 24, 'package', '申购铺货', '自己定价，高出底价的部分退回'),
  addBanner('agent/review.jpg', 300, 150, 'delivery-truck', '24 小时内审核', '付款后发货，同行单单独寄出'),
]

/**
 * Bars standing in for text, each 38 lower and 40 shorter than the one before: the first is at 230
 * and 330 wide, the last at 344 and 210 wide.
 */
const lines = [0, 1, 2, 3].map(
  row => `<rect x="90" y="${230 + row * 38}" width="${330 - row * 40}" height="12" rx="6"/>`,
)
export const licence = addPicture(
  'agent/licence.jpg',
  640,
  440,
  ['#fffaf0', '#f6e7c8'],
  `<rect x="20" y="20" width="600" height="400" fill="none" stroke="#c8963e" stroke-width="6"/>
  <text x="320" y="150" font-size="60" text-anchor="middle" fill="#7a5418">营业执照</text>
  <g fill="#d9c39a">${lines.join('')}</g>${emoji('rosette', 460, 260, 110)}`,
)
