/*
 * Draws two backgrounds as SVG and stores them as CDN documents when the module is loaded. The
 * local `addPicture` fixes the folder and the ending, and leaves out the width and height, so that
 * a picture takes its size from where it is shown.
 */
import { addSvg } from './drawing'

/* CDN pictures for the "me" tab: the backgrounds of the header and of the income card. */

const addPicture = (name: string, width: number, height: number, content: string) =>
  addSvg(`zozive_daz/static/user/${name}.png`, width, height, content, { scales: true })

addPicture(
  'userBg1',
  750,
  560,
  `<defs><linearGradient id="sky" x2="0" y2="1"><stop stop-color="#fbd3c9"/><stop offset="1" stop-color="#f2f2f2"/></linearGradient>
  <linearGradient id="mist" x2="0" y2="1"><stop stop-color="#f0a493" stop-opacity=".38"/><stop offset="1" stop-color="#f2f2f2" stop-opacity="0"/></linearGradient></defs>
  <path fill="url(#sky)" d="M0 0h750v560H0z"/>
  <g fill="url(#mist)"><path d="M0 250q90-20 170-90t130 20q50 60 110 10t120-10q60 60 110 20t110-20v380H0z"/>
  <path d="M0 330q120-10 210-70t160 50q60 30 130-30t150 40q50 20 100-10v250H0z"/></g>`,
)

// Nine curves over a dark gradient, each fainter than the last: opacity falls from 0.2 to 0.04.
// They start at 270 and lower, below the picture's edge at 260, and so seem to rise from under it.
addPicture(
  'userBg2',
  732,
  260,
  `<defs><linearGradient id="night" x2="1" y2=".6"><stop stop-color="#43352e"/><stop offset="1" stop-color="#1c1817"/></linearGradient></defs>
  <path fill="url(#night)" d="M0 0h732v260H0z"/><g fill="none" stroke="#fbe7c6">${Array.from(
    { length: 9 },
    (_, i) =>
      `<path opacity="${0.2 - i * 0.02}" d="M300 ${270 + i * 8}q90-${20 + i * 6} 150-${110 - i * 9}t100 10q40 40 80-${30 - i * 3}t110-${30 - i * 2}"/>`,
  ).join('')}</g>`,
)
