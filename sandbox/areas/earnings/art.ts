/*
 * Draws the pictures of the honour and statistics pages as SVG markup and registers them under
 * their paths. The two functions add a picture when called; the statistics pictures are added as
 * soon as the module is imported, so it has to be loaded before they are asked for.
 */
import { emojiPictures } from '../../services/cdn'
import { addPicture, discs, type Colours } from '../../services/cdn/drawing'
import { emoji } from '../../services/cdn/shapes'

/**
 * `title` and `text` go into the markup unchanged, so characters such as "&" and "<" must come
 * already escaped.
 */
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
