/*
 * Registers the pictures of the form pages as drawings under the paths in `folder`, at the moment
 * the module is loaded. The poster is set directly in `documents`, the others go through
 * addPicture. The poster's white square starts at 76, 322 and is 362 wide, which leaves a margin
 * of 26 px on each side of the 310 px code.
 */
import { documents } from '../../services/cdn'
import { addPicture, discs } from '../../services/cdn/drawing'
import { emoji, iconShape } from '../../services/cdn/shapes'

const folder = 'zozive_daz/static'

// The app writes two lines at the top and sets a code of 310 px at 102, 348. A bitmap, since it asks for the size.
documents.set(`${folder}/meeting/formPoster.png`, {
  type: 'image/png',
  text: `<svg xmlns="http://www.w3.org/2000/svg" width="520" height="800"><linearGradient id="ground" x2="0" y2="1"><stop stop-color="#fff3ea"/><stop offset=".45" stop-color="#ffd9c4"/><stop offset="1" stop-color="#f2613f"/></linearGradient><path fill="url(#ground)" d="M0 0h520v800H0z"/>${discs(470, 760, '#fff')}<rect x="40" y="44" width="440" height="148" rx="24" fill="#fff" opacity=".85"/>${emoji('teapot', 204, 206, 112)}${emoji('sparkles', 330, 216, 44)}<rect x="76" y="322" width="362" height="362" rx="24" fill="#fff"/></svg>`,
})
addPicture(`${folder}/meeting/formShare.png`, 400, 500, ['#fff3ea', '#ffc9ad'], emoji('clipboard', 90, 140, 220))
addPicture(
  `${folder}/activity/form/formResult1.jpg`,
  750,
  640,
  ['#fa7751', '#e8442e'],
  discs(660, 60, '#fff') + discs(40, 520, '#fff'),
)
// The icon is centred: (200 - 112) / 2 = 44.
addPicture(
  `${folder}/base/code1.png`,
  200,
  200,
  ['#f4f5f7', '#f4f5f7'],
  `<svg x="44" y="44" width="112" height="112" viewBox="0 0 24 24" color="#dcdde0">${iconShape('qr-code-line')}</svg>`,
)
