/*
 * Puts the result seals and two other pictures of the activity pages in place when it is imported.
 */
import { emojiPictures } from '../../services/cdn'
import { addSeal } from '../activity/art'
import { results } from './checkIn'

// The file name takes its number from results, so the status that scanConfirm returns matches a
// seal.
addSeal(`meeting/s${results.onTime}.png`, '#2ba245', 'check-line', '签到成功')
addSeal(`meeting/s${results.late}.png`, '#e09853', 'time-line', '迟到签到')
addSeal(`meeting/s${results.checkedOut}.png`, '#3478f6', 'check-double-line', '签退成功')
addSeal(`meeting/s${results.early}.png`, '#e09853', 'run-line', '提前签退')
emojiPictures.set('zozive_daz/static/meeting/wxShare.png', 'handshake')
emojiPictures.set('zozive_daz/static/base/noData.png', 'open-mailbox-with-lowered-flag?bare')
