/*
 * Registers the hall's pictures with the CDN service when it is imported: two emoji and a drawn
 * animation.
 */
import { documents, emojiPictures } from '../../../services/cdn'

emojiPictures.set('zozive_daz/static/live/jcbg.png', 'clapper-board')
emojiPictures.set('zozive_daz/static/live/booking.png', 'alarm-clock')

/**
 * One bar standing on y = 11, whose top moves from 8 up to 1 and back. Different durations keep
 * the three bars out of step.
 */
const bar = (x: number, seconds: number) =>
  `<path d="M${x} 11V4"><animate attributeName="d" values="M${x} 11V8;M${x} 11V1;M${x} 11V8" dur="${seconds}s" repeatCount="indefinite"/></path>`
documents.set('zozive_daz/static/live/music.gif', {
  type: 'image/svg+xml',
  text: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 12 12" stroke="#fff" stroke-width="2" stroke-linecap="round">${bar(2, 0.9)}${bar(6, 0.7)}${bar(10, 1.1)}</svg>`,
})
