/*
 * Registers the pictures of the college pages as a side effect of being imported: logo,
 * background, three course stamps and one picture per campus. Only the path of a campus picture is
 * exported, for the list of campuses.
 */
import { emojiPictures } from '../../services/cdn'
import { addPicture, addStamp, discs, type Colours } from '../../services/cdn/drawing'
import { emoji } from '../../services/cdn/shapes'
import { campuses } from './courses'

const folder = 'zozive_daz/static/college'

emojiPictures.set(`${folder}/logo.png`, 'artist-palette?bare')
emojiPictures.set('zozive_daz/static/noData.png', 'open-file-folder?bare')
addPicture(
  `${folder}/background.png`,
  750,
  1500,
  ['#fde3d3', '#fdf6e3'],
  discs(690, 90, '#f2613f') +
    discs(40, 1380, '#c8963e') +
    `<g opacity=".55">${emoji('musical-notes', 70, 110, 80)}${emoji('paintbrush', 590, 250, 80)}${emoji('teapot', 540, 1230, 120)}${emoji('books', 130, 1180, 100)}</g>`,
)

addStamp(`${folder}/icocs1.png`, '未开课', '#3478f6')
addStamp(`${folder}/icocs2.png`, '上课中', '#2ba245')
addStamp(`${folder}/icocs3.png`, '已结课', '#8a8f99')

export const campusPicture = (id: number) => `college/campus-${id}.png`
/**
 * Taken by position, so a further campus needs a further pair of colours here.
 */
const grounds: Colours[] = [
  ['#fde9d9', '#f6bfa0'],
  ['#dff1fb', '#a9d3ee'],
  ['#e6f4df', '#bcdcae'],
]
// The face's 285 and 60 plus half of its 180 give 375 and 150, the disc's own centre in a 750 by
// 300 picture.
for (const [index, { id, face }] of campuses.entries())
  addPicture(campusPicture(id), 750, 300, grounds[index]!, discs(375, 150, '#fff') + emoji(face, 285, 60, 180))
