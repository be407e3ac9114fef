/*
 * Registers the community's backgrounds, ranking slides, share pictures and banners while it
 * loads, so it must be imported for them to exist. Others use just two results: the banner paths
 * for the home page and the partners' share picture for the chat card.
 */
import { emojiPictures } from '../../services/cdn'
import { addPicture, discs, type Colours } from '../../services/cdn/drawing'
import { emoji } from '../../services/cdn/shapes'
import { addBanner } from '../activity/art'

const folder = 'zozive_daz/static/user/rereda'
/**
 * The fourth digit is the alpha value, so both colours are fully transparent and only the caption
 * shows.
 */
const clear: Colours = ['#fff0', '#fff0']

// "trainBg.png" is drawn by the activities' records, which show it too.
for (const [name, colours] of Object.entries<Colours>({
  'homeBg.png': ['#add3ff', '#e3effd'],
  'class1.png': ['#add3ff', '#d9e4ff'],
  'partnerBg.png': ['#fbcfc4', '#fdebdc'],
  'integralBg.png': ['#9cc8ff', '#dbeaff'],
  'gold.png': ['#f8cf80', '#fdeccb'],
}))
  addPicture(`${folder}/${name}`, 750, 480, colours, discs(660, 110, '#fff').repeat(2))
// Apart from the loop above, as this one is a strip 110 high without discs.
addPicture(`${folder}/class2.png`, 750, 110, ['#f3f8ff', '#e6f0ff'])

const slides: [name: string, caption: string, face: string, colours: Colours][] = [
  ['topDay', '今日积分之星', 'sun', ['#2f6fe4', '#6cb4fa']],
  ['topMonth', '本月积分之星', 'crescent-moon', ['#5b3fd1', '#a583f3']],
  ['topYear', '年度积分之星', 'crown', ['#d2412a', '#f59b45']],
]
// Each entry makes two files: "topDay" gives "topDay.jpg" with the face and "topDayText.png" with
// the caption alone.
for (const [name, caption, face, colours] of slides) {
  addPicture(`${folder}/${name}.jpg`, 702, 214, colours, discs(580, 107, '#fff') + emoji(face, 510, 37, 140))
  addPicture(
    `${folder}/${name}Text.png`,
    200,
    48,
    clear,
    `<text y="34" font-size="28" fill="#ffeeb8">${caption}</text>`,
  )
}

// These need no drawing: the path is simply mapped to an emoji's name.
for (const [name, face] of Object.entries({
  'communityShare.png': 'house-with-garden',
  'classShare.png': 'graduation-cap',
  'partnerShare.png': 'handshake',
  'trainShare.png': 'trophy',
}))
  emojiPictures.set(`${folder}/${name}`, face)

/**
 * Keeps what `addBanner` returns, which the home page turns into picture addresses in this order.
 */
export const banners = [
  addBanner('community/study.png', 250, 210, 'books', '一起读书，一起做事', '新商业研读班每周三晚开课'),
  addBanner('community/camp.png', 250, 24, 'camping', '一百天的约定', '每日打卡，攒下成长的积分'),
  addBanner('community/help.png', 250, 140, 'seedling', '把善意种在家门口', '参加公益活动可申请zu积分'),
]
export const partnerSharePicture = `${folder}/partnerShare.png`
