/*
 * Draws four landscapes as SVG text and puts them among the CDN's documents on import. Other
 * modules refer to them through `landscapePath`, which also supplies the keys here, so the two
 * cannot drift apart.
 */
import { documents } from '../../../services/cdn'

/* Landscapes for covers and for wide pictures. */

const hues = { dawn: 18, lake: 200, forest: 140, dusk: 275 }

/**
 * Drawn in this order, so each ridge covers the foot of the one before.
 */
const ridges = [
  'M0 330q120-130 230-60t190-70q90-70 190 40t190-20',
  'M0 400q150-90 270-20t230-30q130-60 300 40',
  'M0 500q200-90 380-20t420-30',
]
function landscape(hue: number) {
  // Nearer hills are darker: lightness runs 58, 44, 30. The hue shifts by 8 each time, so dawn
  // gives 18, 26, 34.
  const hills = ridges.map(
    (ridge, at) => `<path fill="hsl(${hue + at * 8} 32% ${58 - at * 14}%)" d="${ridge}V600H0z"/>`,
  )
  return `<svg xmlns="http://www.w3.org/2000/svg" width="800" height="600"><linearGradient id="sky" x2="0" y2="1"><stop stop-color="hsl(${hue} 55% 66%)"/><stop offset=".6" stop-color="hsl(${hue + 25} 80% 90%)"/></linearGradient><path fill="url(#sky)" d="M0 0h800v600H0z"/><circle cx="${180 + hue}" cy="190" r="52" fill="#fff8e7"/>${hills.join('')}</svg>`
}

export const landscapePath = (name: keyof typeof hues) => `moments/${name}.png`

for (const [name, hue] of Object.entries(hues))
  documents.set(landscapePath(name as keyof typeof hues), { type: 'image/png', text: landscape(hue) })
