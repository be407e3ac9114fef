/*
 * Defines the fixed study content: the categories, and one flat list of videos, pictures,
 * documents, a replay and folders. Items point to their category and folder by number, so the tree
 * exists only through these ids. Banners and PDFs are made while the list is evaluated, and the
 * items keep the resulting paths.
 */
import { film } from '../../../services/cdn/films'
import { addPdf } from '../../../services/cdn/pdf'
import { addBanner } from '../art'

/* The platform's own study content. Nothing in the app changes it. */

export const collegeBanner = addBanner('study/college.png', 'lake', 'graduation-cap', [
  '研学中心',
  '每周一课，学了就能用',
])

/**
 * Keys count from 1 and the items below use them as bare numbers, so reordering the names would
 * move items to another category. The fourth, 资料下载, has key 4.
 */
export const types = ['经营课堂', '直播回放', '亲子研学', '资料下载'].map((value, at) => ({ key: at + 1, value }))

/**
 * Without a parent an item stands at the top level. Folders can nest: item 5 lies in folder 3,
 * which lies in folder 2.
 */
export interface Item {
  id: number
  type: number
  /** The folder that holds it. */
  parent?: number
  /**
   * Says what files holds: film paths for video, a playlist for live_history, drawn pictures for
   * image, a PDF for file. A dir has no files, as its contents point to it.
   */
  source: string
  title: string
  emoji: string
  intro?: string
  /** CDN paths. */
  files?: string[]
}

/**
 * The const assertion keeps shape as the literal wide instead of widening it to string.
 */
const wide = { shape: 'wide', seconds: 4 } as const
/**
 * Gives the plain film path; the replay calls film itself because it needs the playlist. It has to
 * stay above items, which calls it while the module loads.
 */
export const wideFilm = (emoji: string) => film(emoji, wide).path

/**
 * Pairs of title and emoji, each expanded into a top-level video of type 1 at the end of items.
 */
const lessons = [
  ['给商品起一个好名字', 'label'],
  ['用手机拍出干净的主图', 'camera'],
  ['定价之前先算清成本', 'abacus'],
  ['打包怎样又快又稳', 'package'],
  ['差评来了怎么回复', 'speech-balloon'],
  ['让老顾客愿意再来', 'handshake'],
  ['第一次直播的准备', 'movie-camera'],
  ['月底怎样对账', 'ledger'],
  ['淡季可以做的五件事', 'snowflake'],
] as const

/**
 * Ids must be unique, since parent refers to them. Lessons are numbered from 20, so the nine take
 * 20 to 28, and 11 to 19 are free for more items written out by hand.
 */
export const items: Item[] = [
  {
    id: 1,
    type: 1,
    source: 'video',
    title: '开店入门三讲',
    emoji: 'convenience-store',
    files: ['convenience-store', 'package', 'money-bag'].map(wideFilm),
  },
  { id: 2, type: 1, source: 'dir', title: '新店主资料夹', emoji: 'open-file-folder' },
  { id: 3, type: 1, parent: 2, source: 'dir', title: '售后专题', emoji: 'file-folder' },
  {
    id: 4,
    type: 1,
    parent: 2,
    source: 'image',
    title: '开店流程图解',
    emoji: 'world-map',
    files: [
      addBanner('study/step1.png', 'tea', 'identification-card', ['第一步：提交资料', '身份证、营业执照']),
      addBanner('study/step2.png', 'tea', 'shopping-bags', ['第二步：上架商品', '主图、价格、运费']),
    ],
  },
  {
    id: 5,
    type: 1,
    parent: 3,
    source: 'file',
    title: '退换货处理手册',
    emoji: 'page-facing-up',
    files: [
      addPdf('study/returns.pdf', '退换货处理手册', [
        '一、收到申请后，二十四小时内答复顾客。',
        '二、生鲜破损凭照片直接退款，不必寄回。',
        '三、退货签收当天验货，当天退款。',
      ]),
    ],
  },
  {
    id: 6,
    type: 1,
    parent: 3,
    source: 'video',
    title: '一次退款的全过程',
    emoji: 'receipt',
    files: [wideFilm('receipt')],
  },
  {
    id: 7,
    type: 2,
    source: 'live_history',
    title: '春茶品鉴会回放',
    emoji: 'teapot',
    files: [film('teapot', wide).playlist],
  },
  {
    id: 8,
    type: 3,
    source: 'video',
    title: '认识野生菌',
    emoji: 'mushroom',
    intro: '跟着植物园的老师进山，学会辨认二十种常见的菌子。',
    files: [wideFilm('mushroom')],
  },
  {
    id: 9,
    type: 3,
    source: 'video',
    title: '蜜蜂的一天',
    emoji: 'honeybee',
    intro: '一勺蜂蜜要采多少朵花？适合五岁以上的孩子。',
    files: [wideFilm('honeybee')],
  },
  {
    id: 10,
    type: 4,
    source: 'file',
    title: '社群活动筹备清单',
    emoji: 'clipboard',
    files: [
      addPdf('study/checklist.pdf', '社群活动筹备清单', [
        '提前两周：定场地，发布报名。',
        '提前三天：确认人数，购买保险。',
        '活动当天：提早一小时到场，备好药箱。',
      ]),
    ],
  },
  ...lessons.map(([title, emoji], at) => ({
    id: 20 + at,
    type: 1,
    source: 'video',
    title,
    emoji,
    files: [wideFilm(emoji)],
  })),
]
