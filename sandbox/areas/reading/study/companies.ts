/*
 * Builds the sample data of the study section when it is imported: the seed tuples become
 * companies, and from these follow the video categories, the contents and the posters. Ids are
 * computed from the company's id at each of the first steps, so a content or category can be
 * traced to its company by number. Files are made through the add calls and wideFilm, and what
 * those return is kept as the path.
 */
import type { CompanyTab } from '@/areas/reading/study/api'
import { addPdf } from '../../../services/cdn/pdf'
import { addBanner, addPoster, type Hue } from '../art'
import { wideFilm } from './college'

/* The community companies and what they offer. Nothing in the app changes it. */

const seeds: [name: string, intro: string, hue: Hue, emoji: string, product: string][] = [
  ['云岭茶业', '守着三百亩古茶园，从采摘到压饼都由自己人完成。', 'tea', 'teapot', '春茶'],
  ['苍山蜂业', '一百四十箱中华蜂，一年只取两次蜜。', 'honey', 'honey-pot', '土蜂蜜'],
  ['洱海文旅', '带你住进渔村，跟着本地人过一天。', 'lake', 'sailboat', '渔村游'],
]

/**
 * The position in seeds gives the id, so a new company belongs at the end. Put in front, it would
 * shift the ids of the others and of whatever is numbered from them.
 */
export const companies = seeds.map(([name, intro, hue, emoji, product], at) => ({
  id: at + 1,
  name,
  intro,
  hue,
  emoji,
  product,
  banner: addBanner(`study/company${at + 1}.png`, hue, emoji, [name, '社群公司资料库']),
}))
type Company = (typeof companies)[number]

/**
 * Company 2 gets the categories 21 and 22. contentsOf repeats this sum for its videos, so both
 * places have to change together.
 */
export const videoCategories = companies.flatMap(({ id, emoji }) => [
  { id: id * 10 + 1, company: id, name: '产地实拍', emoji },
  { id: id * 10 + 2, company: id, name: '销售培训', emoji: 'teacher' },
])

export interface Content {
  id: number
  company: number
  tab: CompanyTab
  /** Of a video. */
  category?: number
  name: string
  emoji: string
  /** A CDN path; a poster folder has none. */
  file?: string
  isLocked?: true
}

/** A company's ids start at its own × 100 + 1. */
function contentsOf({ id, name, intro, hue, emoji, product }: Company): Content[] {
  const path = (file: string) => `study/company${id}/${file}`
  // The order of these rows decides their ids: for company 1 the introduction is 101 and the
  // poster folder, in fifth place, is 105.
  const rows: Omit<Content, 'id' | 'company'>[] = [
    { tab: 1, name: '公司简介', emoji: 'page-facing-up', file: addPdf(path('about.pdf'), name, [intro]) },
    {
      tab: 1,
      name: `${product}一图介绍`,
      emoji: 'framed-picture',
      file: addBanner(path('product.png'), hue, emoji, [product, `${name}出品`]),
    },
    { tab: 1, name: '品牌短片', emoji: 'clapper-board', file: wideFilm(emoji) },
    {
      tab: 1,
      name: '合作须知',
      emoji: 'ledger',
      isLocked: true,
      file: addPdf(path('terms.pdf'), '合作须知', ['统一零售价，不得私自降价。', '每月五日结算上月货款。']),
    },
    { tab: 2, name: `${product}推广海报`, emoji },
    {
      tab: 3,
      category: id * 10 + 1,
      name: '清晨的产地',
      emoji: 'sunrise-over-mountains',
      file: wideFilm('sunrise-over-mountains'),
    },
    { tab: 3, category: id * 10 + 1, name: `${product}背后的人`, emoji: 'farmer', file: wideFilm('farmer') },
    { tab: 3, category: id * 10 + 2, name: `三句话讲清${product}`, emoji: 'megaphone', file: wideFilm('megaphone') },
    {
      tab: 4,
      name: '新人第一周',
      emoji: 'books',
      file: addPdf(path('week.pdf'), '新人第一周', [
        `前两天：亲自体验${product}，记下感受。`,
        '后三天：跟着老伙伴接待十位顾客。',
      ]),
    },
    { tab: 4, name: '常见问题讲解', emoji: 'light-bulb', file: wideFilm('light-bulb') },
  ]
  // Ids stay apart while a company has at most 100 rows; a 101st row of company 1 would get 201,
  // the first id of company 2.
  return rows.map((row, at) => ({ id: id * 100 + at + 1, company: id, ...row }))
}
export const contents = companies.flatMap(contentsOf)

/** Each company's folder has an open poster, a protected one and another open one. */
export const posters = contents
  .filter(({ tab }) => tab === 2)
  .flatMap(folder => {
    // Finds the company by position, which holds because ids are positions plus one.
    const { hue, emoji, product, name } = companies[folder.company - 1]!
    const motifs = [
      [`${product}上新`, hue, emoji],
      ['伙伴招募', 'plum', 'handshake'],
      ['新春问候', 'sunset', 'red-paper-lantern'],
    ] as const
    // The hue and emoji here are the motif's and hide the company's. Ids are given after
    // flattening, so folder 105 holds posters 1 to 3 and folder 205 holds 4 to 6, with 2 and 5
    // protected.
    return motifs.map(([title, hue, emoji], at) => ({
      folder: folder.id,
      name: `${title}海报`,
      file: addPoster(`study/company${folder.company}/poster${at + 1}.png`, hue, emoji, title, name),
      isProtected: at === 1,
    }))
  })
  .map((poster, at) => ({ id: at + 1, ...poster }))
