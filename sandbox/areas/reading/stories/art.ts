/*
 * Registers the story pictures on import: a banner, whose path is exported, and three round
 * stamps. The stamps are SVG text under .png names, so they depend on the stored content type to
 * display.
 */
import { documents } from '../../../services/cdn'
import { addPicture, discs } from '../../../services/cdn/drawing'
import { emoji } from '../../../services/cdn/shapes'

/**
 * Later shapes paint over earlier ones: discs, ridge, then house. The ridge's steps add up to 750,
 * the full width.
 */
export const banner = addPicture(
  'stories/banner.png',
  750,
  400,
  ['#3f8f7a', '#f0b273'],
  `${discs(600, 170, '#fff')}<path fill="#17453c" opacity=".55" d="M0 400V270l130-110 120 100 110-70 170 130 90-50 130 70v60z"/>${emoji('house-with-garden', 540, 120, 150)}`,
)

/* The stamps on a submission. */
for (const [name, text, colour] of [
  ['s1', '审核中', '#d97a1f'],
  ['s2', '已通过', '#2ba245'],
  ['s3', '未通过', '#e8442e'],
])
  documents.set(`zozive_daz/static/book/${name}.png`, {
    type: 'image/svg+xml',
    text: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 128 128"><g fill="none" stroke="${colour}"><circle cx="64" cy="64" r="60" stroke-width="4"/><circle cx="64" cy="64" r="51" stroke-width="2" stroke-dasharray="3 5"/></g><text x="64" y="74" transform="rotate(-18 64 64)" text-anchor="middle" font-family="PingFang SC, Noto Sans CJK SC, sans-serif" font-size="28" font-weight="700" fill="${colour}">${text}</text></svg>`,
  })
