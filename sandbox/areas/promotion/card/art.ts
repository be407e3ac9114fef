/*
 * Registers one animated picture of a button, whose outer pill pulses between 15 and 50 per cent
 * opacity around a still inner one.
 */
import { addPicture } from '../../../services/cdn/drawing'

// Both ground colours are fully transparent, so only the pill is seen.
addPicture(
  'zozive_daz/static/activity/free/share.gif',
  480,
  112,
  ['#fff0', '#fff0'],
  `<rect width="480" height="112" rx="56" fill="#fbe7b2"><animate attributeName="opacity" values=".15;.5;.15" dur="1.6s" repeatCount="indefinite"/></rect>
  <rect x="10" y="10" width="460" height="92" rx="46" fill="#fbdf94"/>
  <text x="240" y="68" font-size="34" text-anchor="middle" fill="#7a5418">分享好友 领奖励</text>`,
)
