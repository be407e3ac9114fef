import type { Verse } from '@/areas/mall/home/api'
import { documents } from '../../services/cdn'
import { Envelope, type Handlers } from '../../core/handlers'
import { memory } from '../../core/tables'
import { picture, type Person } from '../../core/people'
import { agentMenu } from '../agent/menu'
import { warehouseMenu } from '../agent/warehouse/menu'
import { members } from '../community/members'
import { isPartner } from '../earnings/sales'
import { authKey, handwrittenContract } from '../partner/contracts/contracts'
import { goodsNamed } from './goods'
import { banners, landscapes, startPicture } from './homeArt'
import { categories } from './shops'

/** Home tab settings that the operator can change. */
export const homeSettings = memory('home settings', () => ({ theme: '', hasStartPicture: false }))

export const hostConfig = (origin: string) => ({
  theme: homeSettings().theme,
  start_ad_image: homeSettings().hasStartPicture ? picture(startPicture, origin) : null,
})

const menu = [
  ['freeHome', 'wrapped-gift', '福利专区'],
  ['/pages/hbhl/goodsList', 'red-envelope', '红包壕礼'],
  ['/pages/ypjz/ypjz', 'handshake', '一拼就赚'],
  ['/pages/rereda/index', 'house-with-garden', '澄岫社群'],
  ['/pages/spread/enter', 'party-popper', '社群活动'],
  ['/pages/book/index', 'open-book', '阅读'],
  ['/pages/template/school/school', 'graduation-cap', '研学中心'],
  ['/pages/cbean/cbeanNew/index', 'seedling', '我的社群'],
  ['/pages/Live/showList', 'television', '看直播'],
  ['/pages/Live/index', 'movie-camera', '开直播'],
  ['/pages/Live/screenPush', 'mobile-phone', '录屏直播'],
  ['/pages/Live/statistics/statistics', 'bar-chart', '直播数据'],
  ['/pages/seach/searchUser', 'magnifying-glass-tilted-left', '找人'],
  ['/pages/Live/unblocking', 'unlocked', '申请解封'],
  ['ticket', 'admission-tickets', '旅游福利'],
  ['/pages/template/statistics/honour/cate', 'trophy', '荣誉榜单'],
  ['/pagesActivity/form/form?id=12', 'clipboard', '有奖问卷'],
  ['/pages/around/class?name=体验中心&source=epc&id=&lat=25.6934&lan=100.1622', 'department-store', '体验中心'],
  ['/pages/share-income-statistics/share-income-statistics', 'money-bag', '分享佣金'],
  [`/pages/tools/contract/signList?id=${handwrittenContract}&key=${authKey}`, 'fountain-pen', '手写签约'],
  ['/pages/rereda/enter', 'key', '社群入口'],
  ['/pages/tools/report/index', 'memo', '区域上报'],
  ['/pages/college/login', 'paintbrush', '兴趣班'],
  ['/pages/notice/imNotice', 'loudspeaker', '重要公告'],
  ['/pages/template/school/content?id=105&detail_id=2', 'framed-picture', '海报下载'],
  ['/pages/template/member_center/member_center', 'crown', '会员中心'],
  ['/pages/template/member_center/vipGift', 'ribbon', '会员礼品'],
  ['/pages/template/member_center/activity', 'ferris-wheel', '幸运转盘'],
  ['/pages/template/set/checkin', 'spiral-calendar', '每日签到'],
  ['/pages/template/wallet/integral', 'coin', '我的积分'],
  ['/pages/integral/goodsList', 'shopping-cart', '积分商城'],
  ['/pages/template/wallet/FuBaoGoods', 'purse', '福包商品'],
  ['/pages/free/sendUser', 'love-letter', '福利卡转赠'],
  ['/pages/free/record', 'ledger', '福利卡明细'],
  ['/pages/InvitationCode/InvitationCode', 'megaphone', '我的推广'],
  ['/pages/richtext/richtext?mark=activityInstructions', 'bookmark-tabs', '活动须知'],
  ['/pages/web/web_jl', 'desktop-computer', '管理后台'],
  ['/pages/default-page/default?back=1', 'construction', '敬请期待'],
] as const

/** The host refuses these pages to anybody outside the community programme. */
const memberMenu = [
  ['/pages/rereda/heart', 'love-letter', '心声社区'],
  ['/pages/rereda/notice?id=1', 'scroll', '社群公告'],
  ['/pages/rereda/indexOld', 'gem-stone', 'zu积分'],
] as const

/** Only the partner has promoted goods and sold cards. */
const partnerMenu = [
  ['/pages/ypjz/statistics', 'chart-increasing', '拼团统计'],
  ['/pages/hbhl/statistics', 'abacus', '红包统计'],
  ['/pages/free/statistics', 'credit-card', '福利卡统计'],
] as const

const menuFor = (visitor: Person | undefined, origin: string) => [
  ...menu,
  [`/pages/web/web_custom?url=${picture('stories/tea.html', origin)}`, 'teacup-without-handle', '春茶故事'],
  ...(visitor && members.get(visitor.id) ? memberMenu : []),
  ...(isPartner(visitor) ? partnerMenu : []),
  ...agentMenu(visitor),
  ...warehouseMenu(visitor),
]

const goodsAd = (imageurl: string, folder: string, word: string, moreQuery = '') => ({
  imageurl,
  open_type: 2,
  linkurl: `/pages/${folder}/goodsDetails?id=${goodsNamed(word).id}${moreQuery}`,
})

const verses: Verse[] = [
  { img: landscapes.dawn, first: '春', text: ['水初生，茶烟正好', '山里的日子', '一盏一盏地过'] },
  { img: landscapes.moon, first: '月', text: ['亮落进洱海', '风一吹', '碎成满湖的星'] },
  { img: landscapes.clouds, first: '云', text: ['从岫中来', '不急着去哪里', '你也歇一歇吧'] },
  { img: landscapes.dusk, first: '晚', text: ['霞煮着一锅红汤', '归鸟和炊烟', '都赶着回家吃饭'] },
]
documents.set('zozive_daz/static/js/second.json', { type: 'application/json', text: JSON.stringify(verses) })

documents.set('stories/tea.html', {
  type: 'text/html',
  text: `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>一杯春茶的来历</title><style>body{margin:0;padding:20px;color:#1f2329;font:17px/1.9 sans-serif}img{width:100%;border-radius:12px}</style>
<h1>一杯春茶的来历</h1><img src="/files/banner/tea.png" alt="">
<p>谷雨前三天，天还没亮，阿岚已经背着竹篓上了云岭。只采一芽一叶，一个人一上午也不过两斤鲜叶。</p>
<p>下午摊凉，傍晚起锅。铁锅烧到烫手，鲜叶倒进去噼啪作响，青气散了，豆香就出来了。</p>
<p>第二天早上，这锅茶装进白瓷罐，写上日期和山头的名字。您喝到的那一杯，就是这样来的。</p></html>`,
})

export const homeActions = {
  'Index/index': (_, { visitor, origin }) =>
    new Envelope(
      {
        data: {
          ad: [
            { imageurl: banners.spring, open_type: 2, linkurl: '/pages/template/goodsDetails/goodsDetails?id=1' },
            { imageurl: banners.tea, open_type: 1, linkurl: picture('stories/tea.html', origin) },
            { imageurl: banners.card, open_type: 2, linkurl: '/pages/free/vipCard' },
            { imageurl: banners.walk, open_type: 0, linkurl: '' },
            { imageurl: banners.categories, open_type: 2, linkurl: '/pages/classification/classification' },
            goodsAd(banners.points, 'integral', '保温杯'),
            goodsAd(banners.redPacket, 'hbhl', '晴雨伞'),
            goodsAd(banners.group, 'ypjz', '云雾绿茶', '&pinId=1'),
            goodsAd(banners.partner, 'cbean', '土蜂蜜 12瓶'),
          ].map(ad => ({ ...ad, imageurl: picture(ad.imageurl, origin) })),
          centermun: menuFor(visitor, origin).map(([path, name, text]) => ({
            path,
            name: text,
            image: picture(`pic/${name}.png?bare`, origin),
          })),
          goods: categories.filter(({ parent }) => !parent).map(({ id, name }) => ({ id, name })),
        },
      },
      { is_login: visitor ? 1 : 0 },
    ),
} satisfies Partial<Handlers>
