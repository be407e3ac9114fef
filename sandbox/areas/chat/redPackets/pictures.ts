/*
 * Draws two pictures for red packets as SVG shapes: a red envelope with a curved flap, and a round
 * golden button with brown strokes.
 */
import { drawing } from '../files'

drawing(
  'chat/redbag.png',
  '0 0 240 360',
  `<path fill="#d93723" d="M0 0h240v360H0z"/><path fill="#b92a18" opacity=".5" d="M0 0h240v228q-120 70-240 0z"/>
  <path fill="#ec4c35" d="M0 0h240v225q-120 70-240 0z"/>`,
)
drawing(
  'chat/kai.png',
  '0 0 80 80',
  `<circle cx="40" cy="40" r="40" fill="#f7d9a0"/><circle cx="40" cy="40" r="35" fill="none" stroke="#e5bb6f"/>
  <path fill="none" stroke="#7a5418" stroke-width="3.5" stroke-linecap="round" d="M27 27h26M23 40h34M34 27v13q0 10-8 15M46 27v28"/>`,
)
