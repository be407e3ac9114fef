/*
 * Registers two drawn pictures for the red-packet pages as soon as the module is imported, and
 * exports nothing. Both go through one helper that puts the shared folder in front of the name, so
 * the calls give bare file names.
 */
import { addSvg } from '../../../services/cdn/drawing'

const addPicture = (name: string, width: number, height: number, content: string) =>
  addSvg(`zozive_daz/static/hbhl/${name}`, width, height, content)

addPicture(
  'goodsBg.png',
  560,
  720,
  `<linearGradient id="g" x2="0" y2="1"><stop stop-color="#f7704a"/><stop offset="1" stop-color="#e8442e"/></linearGradient>
  <rect width="560" height="720" fill="#d2301f"/>
  <path d="M0 0h560v420Q280 610 0 420z" fill="url(#g)"/>
  <path d="M560 420Q280 610 0 420" fill="none" stroke="#f6c956" stroke-width="5"/>
  <g fill="#fff" opacity=".1"><circle cx="540" cy="20" r="130"/><circle cx="20" cy="330" r="70"/></g>`,
)
// The pulse is SVG animation: the outer ring grows from radius 80 to 95, exactly half of 190, so
// it touches the edges without being cropped.
addPicture(
  'cash.gif',
  190,
  190,
  `<circle cx="95" cy="95" r="80" fill="#fbe7b2" opacity=".4"><animate attributeName="r" values="80;95;80" dur="1.4s" repeatCount="indefinite"/></circle>
  <circle cx="95" cy="95" r="78" fill="#f6c956"/><circle cx="95" cy="95" r="66" fill="#fbe7b2"/>
  <text x="95" y="110" font-size="42" font-weight="700" text-anchor="middle" fill="#7a5418">提现</text>`,
)
