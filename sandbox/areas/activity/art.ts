import { emojiPictures } from '../../services/cdn'
import { addPicture, type Colours } from '../../services/cdn/drawing'
import { emoji, iconShape } from '../../services/cdn/shapes'

const clear: Colours = ['transparent', 'transparent']
const pastel = (hue: number): Colours => [`hsl(${hue} 70% 93%)`, `hsl(${hue + 20} 60% 80%)`]
const caption = (hue: number, y: number, title: string, text: string) =>
  `<g fill="hsl(${hue} 55% 24%)"><text x="48" y="${y}" font-size="48">${title}</text><text x="48" y="${y + 54}" font-size="26" font-weight="400">${text}</text></g>`

export const addBanner = (path: string, height: number, hue: number, face: string, title: string, text: string) =>
  addPicture(
    path,
    750,
    height,
    pastel(hue),
    `<circle cx="600" cy="${height / 2}" r="${height * 0.4}" fill="#fff" opacity=".35"/>${emoji(face, 600 - height * 0.26, height * 0.24, height * 0.52)}${caption(hue, height / 2 - 6, title, text)}`,
  )

/** A long picture with a heading and numbered lines. */
function addProgramme(path: string, title: string, lines: string[]) {
  const rows = lines.map(
    (line, index) =>
      `<g transform="translate(48 ${140 + index * 96})"><circle cx="26" cy="26" r="26" fill="#fdeeeb"/><text x="26" y="36" font-size="28" text-anchor="middle" fill="#e8442e">${index + 1}</text><text x="76" y="37" font-size="30" font-weight="400" fill="#1f2329">${line}</text></g>`,
  )
  const heading = `<text x="48" y="88" font-size="38" fill="#1f2329">${title}</text>`
  return addPicture(path, 750, 150 + lines.length * 96, ['#fff', '#fff'], heading + rows.join(''))
}
export const programmes = {
  activity: addProgramme('activity/programme.png', '活动安排', [
    '08:30　签到入场，领取物料',
    '09:00　开场与嘉宾分享',
    '10:30　分组体验，助教全程陪同',
    '12:00　在地风味午餐',
    '15:30　交流答疑，合影留念',
  ]),
  review: addProgramme('activity/review.png', '活动回顾', [
    '来自 12 座城市的伙伴到场',
    '6 位嘉宾，9 场分享',
    '下一期再见',
  ]),
  camp: addProgramme('activity/camp.png', '一百天，四个阶段', [
    '第 1 周　开营，定下自己的目标',
    '第 2 - 6 周　每日打卡，每周复盘',
    '第 7 - 13 周　教练一对一带练',
    '第 14 周　结营考核与颁证',
  ]),
}

const folder = 'zozive_daz/static'
for (const [path, face] of Object.entries({
  'meeting/t3.png': 'puzzle-piece',
  'meeting/t8.png': 'briefcase',
  'meeting/t9.png': 'card-index-dividers',
  'meeting/success.png': 'party-popper',
  'report/logForm.gif': 'memo',
}))
  emojiPictures.set(`${folder}/${path}`, `${face}?bare`)

addBanner(`${folder}/report/demeanour.jpg`, 200, 30, 'camera-with-flash', '活动风采', '查看现场照片与视频 ›')
addBanner(`${folder}/meeting/info.jpg`, 220, 205, 'seat', '名额待填写', '填写参加人信息，或转赠给好友')
addPicture(`${folder}/meeting/tips.png`, 600, 180, clear, emoji('bell', 220, 10, 160))
addPicture(`${folder}/live/noAuth1.png`, 590, 295, pastel(8), emoji('busts-in-silhouette', 195, 48, 200))

export function addSeal(path: string, color: string, icon: string, word = '') {
  const [y, side] = word ? [62, 84] : [68, 120]
  addPicture(
    `${folder}/${path}`,
    256,
    256,
    clear,
    `<g fill="${color}"><circle cx="128" cy="128" r="126" opacity=".14"/><circle cx="128" cy="128" r="100"/></g><svg x="${128 - side / 2}" y="${y}" width="${side}" height="${side}" viewBox="0 0 24 24" color="#fff">${iconShape(icon)}</svg><text x="128" y="184" font-size="28" text-anchor="middle" fill="#fff">${word}</text>`,
  )
}
addSeal('college/success.png', '#2ba245', 'check-line')
addSeal('meeting/1.png', '#2ba245', 'check-line', '请入场')
addSeal('meeting/2.png', '#3478f6', 'check-double-line', '已签到')
addSeal('meeting/3.png', '#e09853', 'time-line', '未开始')
// The camp's result page shows this one too.
addSeal('meeting/4.png', '#e8442e', 'error-warning-line', '未完成')
addSeal('meeting/5.png', '#8a8f99', 'close-line', '无效')

addPicture(
  `${folder}/college/loading.gif`,
  256,
  256,
  clear,
  `<g fill="none" stroke-width="14" stroke-linecap="round"><circle cx="128" cy="128" r="80" stroke="#fdeeeb"/><path d="M128 48a80 80 0 0 1 80 80" stroke="#e8442e"><animateTransform attributeName="transform" type="rotate" from="0 128 128" to="360 128 128" dur="1s" repeatCount="indefinite"/></path></g>`,
)
