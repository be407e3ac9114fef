import { addPicture, addStamp, discs, type Colours } from '../../../services/cdn/drawing'
import { emoji } from '../../../services/cdn/shapes'

const folder = 'zozive_daz/static/report'
const lake: Colours = ['#1f8f8a', '#56b9a0']

addPicture(
  `${folder}/ticket.png`,
  702,
  280,
  lake,
  discs(420, 250, '#fff') +
    emoji('snow-capped-mountain', 350, 120, 140) +
    '<g fill="#fff"><text x="40" y="72" font-size="24" font-weight="400" opacity=".85">青禾漫行</text><text x="40" y="140" font-size="52">旅游福利券</text><text x="40" y="232" font-size="22" font-weight="400" opacity=".85">限一人 · 出示二维码核销</text><path d="M514 0h188v280H514z"/></g>' +
    '<path d="M514 24v232" stroke="#56b9a0" stroke-width="4" stroke-dasharray="8 8"/><g fill="#f2f2f2"><circle cx="514" r="18"/><circle cx="514" cy="280" r="18"/></g>',
)
addStamp(`${folder}/s0.png`, '待使用', '#e8442e')
addStamp(`${folder}/s1.png`, '已使用', '#8a8f99')
addStamp(`${folder}/s2.png`, '已转赠', '#8a8f99')

addPicture(
  `${folder}/ticketToast1.png`,
  620,
  200,
  lake,
  emoji('admission-tickets', 440, 35, 130) +
    '<g fill="#fff"><text x="48" y="96" font-size="44">旅游福利券</text><text x="48" y="146" font-size="24" font-weight="400">请向工作人员出示此二维码</text></g>',
)
addPicture(`${folder}/ticketToast2.png`, 620, 620, ['#fff', '#e6f5f1'])
