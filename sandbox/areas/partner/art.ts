/*
 * Registers pictures under the static paths of the partner area when the module loads: coloured
 * stamps that spell out a status, and two emoji pictures.
 */
import { emojiPictures } from '../../services/cdn'
import { addStamp } from '../../services/cdn/drawing'

const folder = 'zozive_daz/static'

addStamp(`${folder}/tools/partner/s0.png`, '进行中', '#c8963e')
addStamp(`${folder}/tools/partner/s1.png`, '已通过', '#2ba245')
addStamp(`${folder}/tools/partner/s2.png`, '未通过', '#e8442e')
addStamp(`${folder}/tools/s1.png`, '已通过', '#2ba245')
addStamp(`${folder}/tools/s2.png`, '已拒绝', '#e8442e')
addStamp(`${folder}/tools/su.png`, '已使用', '#8a8f99')

emojiPictures.set(`${folder}/share/hetong.png`, 'page-with-curl')
emojiPictures.set(`${folder}/base/go.gif`, 'backhand-index-pointing-down?bare')
