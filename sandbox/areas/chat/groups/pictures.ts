/*
 * Adds three group pictures at import by calling `drawing`. The plus and the minus share `tile`,
 * which puts a path inside a dashed, rounded frame.
 */
import { drawing } from '../files'

const tile = (sign: string) =>
  `<g fill="none" stroke="#b9bdc4" stroke-linecap="round"><rect x="1" y="1" width="46" height="46" rx="9" stroke-dasharray="4 4"/><path stroke-width="2" d="${sign}"/></g>`

drawing('chatNew/add.png', '0 0 48 48', tile('M15 24h18M24 15v18'))
// The horizontal stroke of the plus, without the vertical one.
drawing('chatNew/remove.png', '0 0 48 48', tile('M15 24h18'))
drawing(
  'chatNew/qrcode.png',
  '0 0 20 20',
  `<path fill="none" stroke="#8a8f99" stroke-width="1.6" d="M2 2h6v6H2zM12 2h6v6h-6zM2 12h6v6H2z"/>
  <path fill="#8a8f99" d="M11 11h3v3h-3zM16 11h3v3h-3zM13.5 14h3v2.5h-3zM11 16.5h3v2.5h-3zM16 16.5h3v2.5h-3z"/>`,
)
