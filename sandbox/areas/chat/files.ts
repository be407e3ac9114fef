/*
 * Fills the file CDN's `documents` at import with a list of words and three pictures. The pictures
 * go through `drawing`, which wraps SVG shapes in a root element and is exported for other
 * modules. They are stored as `image/svg+xml` whatever the extension of their path, so `map.jpg`
 * is SVG too.
 */
import { documents } from '../../services/cdn'

/* What conversations read from the file CDN. */

// "加.信" is a pattern with one person and literal in a group; "(代开" is no pattern at all.
const badWords = ['赌博', '刷单', '高利贷', '加.信', '(代开', '诈骗']
// One entry to a line, with a line break after the last.
documents.set('common/badWords.txt', { type: 'text/plain', text: `${badWords.join('\n')}\n` })

/** Adds one of the app's fixed pictures. */
export const drawing = (path: string, viewBox: string, body: string) =>
  documents.set(`zozive_daz/static/${path}`, {
    type: 'image/svg+xml',
    text: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${viewBox}" preserveAspectRatio="xMidYMid slice">${body}</svg>`,
  })

drawing(
  'chat/map.jpg',
  '0 0 260 100',
  `<path fill="#eef0ea" d="M0 0h260v100H0z"/><path fill="#c5e0f2" d="M205 0c-14 30 18 52 4 100h51V0z"/>
  <path fill="#d3e8c8" d="M14 8h52v30H14zM150 70h40v30h-40z"/>
  <path fill="none" stroke="#fff" stroke-width="6" d="M0 50l200 12M84 0l-10 100M160 0l-22 100"/>
  <path fill="none" stroke="#fbe3a4" stroke-width="4" d="M0 88C70 80 110 20 196 18"/>
  <path fill="#e8442e" d="M130 62c-8-11-12-16-12-22a12 12 0 0 1 24 0c0 6-4 11-12 22z"/><circle cx="130" cy="40" r="4.5" fill="#fff"/>`,
)
// Three option rows, 28 units apart: the circles sit at y 32, 60 and 88, beside bars 150, 104 and
// 62 wide. Just row 0 has the strong colour, as `at` is 0 there.
drawing(
  'chat/vote.png',
  '0 0 240 120',
  `<path fill="#fff3ee" d="M0 0h240v120H0z"/>${[150, 104, 62]
    .map(
      (width, at) =>
        `<circle cx="34" cy="${32 + at * 28}" r="7" fill="${at ? '#f8c9bd' : '#e8442e'}"/><rect x="52" y="${25 + at * 28}" width="${width}" height="14" rx="7" fill="${at ? '#f8c9bd' : '#f2613f'}"/>`,
    )
    .join('')}`,
)
// Three bars at x 5, 12 and 19. Their periods differ, so they move out of step.
drawing(
  'live/music.gif',
  '0 0 24 24',
  [0.7, 0.5, 0.9]
    .map(
      (seconds, at) =>
        `<line x1="${5 + at * 7}" x2="${5 + at * 7}" y1="20" y2="8" stroke="#e8442e" stroke-width="4" stroke-linecap="round"><animate attributeName="y2" values="16;4;16" dur="${seconds}s" repeatCount="indefinite"/></line>`,
    )
    .join(''),
)
