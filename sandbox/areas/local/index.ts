/*
 * Registers the pictures of the nearby pages on import, and joins the browsing and ordering
 * handlers into one object.
 */
import { documents, emojiPictures } from '../../services/cdn'
import { nearby } from './nearby'
import { ordering } from './ordering'

const folder = 'zozive_daz/static/nearby'
emojiPictures.set(`${folder}/epc.gif`, 'world-map?bare')
emojiPictures.set(`${folder}/img1.png`, 'receipt?bare')
documents.set(`${folder}/bg.png`, {
  type: 'image/png',
  text: `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="420"><linearGradient id="sky" x2="0" y2="1"><stop stop-color="#fbd2c6"/><stop offset="1" stop-color="#f2f2f2"/></linearGradient><path fill="url(#sky)" d="M0 0h750v420H0z"/><circle cx="660" cy="20" r="130" fill="#fff" opacity=".22"/><circle cx="70" cy="190" r="110" fill="#fff" opacity=".16"/></svg>`,
})

/**
 * On equal keys the later spread would win; the prefixes `nearby/` and `nearby_order/` keep the
 * two sets apart.
 */
export const local = { ...nearby, ...ordering }
