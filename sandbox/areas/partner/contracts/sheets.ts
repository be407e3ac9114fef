/*
 * Lays a contract out as A4 pages in SVG. The clauses come in groups, one group to a page, and
 * `sheetOf` breaks their texts into lines and sets them from top to bottom. The pages have two
 * uses: `publishSheets` serves them as pictures, and the signed copy puts them into its PDF,
 * followed by a signature page that `sheetOf` makes as well.
 */
import { html } from 'hono/html'
import { documents } from '../../../services/cdn'
import type { Contract } from './contracts'

/** A4, in points. */
export const sheetSize = { width: 595, height: 842 }
/**
 * At font size 20 a full line of 24 Chinese characters is 480 wide. It starts at 56 and ends at
 * 536, and a trailing punctuation mark takes it to 556 of 595.
 */
const charactersPerLine = 24

type Clause = [heading: string, text: string]

const clausesOf = ({ party, subject }: Contract): Clause[][] => [
  [
    ['协议双方', `甲方为${party}，乙方为在本协议签署页签名的个人。双方在平等、自愿的基础上订立本协议。`],
    ['第一条 合作内容', `双方就${subject}开展合作。甲方提供培训、物料和技术支持，乙方按约定的标准开展工作。`],
    ['第二条 合作期限', '本协议自审核通过之日起生效，有效期一年。期满前三十日内双方均未提出异议的，自动延续一年。'],
  ],
  [
    ['第三条 费用与结算', '乙方的收益按自然月结算，甲方于次月十五日前支付。乙方对结算有异议的，应在七日内提出。'],
    ['第四条 乙方的义务', '乙方应如实介绍商品和服务，不得夸大宣传，不得承诺收益，不得以甲方名义私自收取任何款项。'],
    ['第五条 保密', '双方对合作中知悉的客户资料和经营数据负有保密义务，该义务在协议终止后两年内继续有效。'],
  ],
  [
    ['第六条 解除', '任何一方提前三十日书面通知对方，可以解除本协议。已经产生的收益仍按第三条结算。'],
    ['第七条 争议解决', '因本协议产生的争议，双方应协商解决；协商不成的，可向甲方所在地的人民法院起诉。'],
    ['第八条 电子签名', '本协议以电子方式签署，电子签名与手写签名或者盖章具有同等的法律效力。'],
  ],
]

/** A line never starts with a punctuation mark. */
const linesOf = (text: string) => text.match(new RegExp(`.{1,${charactersPerLine}}[，。；、]?`, 'gu')) ?? []

/** One sheet as SVG. `html` escapes the texts, among which is the name that a signer typed. */
export function sheetOf(title: string, clauses: Clause[], foot = '') {
  // The last baseline used. A heading moves it down by 56 and a line by 34, so the first heading
  // stands at 186 and its first line at 220.
  let y = 130
  // The templates raise `y` while they are built, so they have to be built in reading order.
  const body = clauses.flatMap(([heading, text]) => [
    html`<text x="56" y="${(y += 56)}" font-size="22" font-weight="700">${heading}</text>`,
    ...linesOf(text).map(line => html`<text x="56" y="${(y += 34)}">${line}</text>`),
  ])
  const { width, height } = sheetSize
  // The parts in `body` come from `html` themselves, so they go in as markup and aren't escaped a
  // second time.
  return String(
    html`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">
      <path fill="#fff" d="M0 0h${width}v${height}H0z" />
      <g font-family="PingFang SC, Noto Sans CJK SC, sans-serif" font-size="20" fill="#1f2329">
        <text x="${width / 2}" y="104" font-size="30" font-weight="700" text-anchor="middle">${title}</text>
        ${body}
        <text x="${width / 2}" y="800" font-size="15" fill="#8a8f99" text-anchor="middle">${foot}</text>
      </g>
    </svg>`,
  )
}

export const sheetsOf = (contract: Contract) =>
  clausesOf(contract).map((clauses, index, all) =>
    sheetOf(contract.name, clauses, `第 ${index + 1} 页 / 共 ${all.length} 页`),
  )

/** Puts a contract's sheets on the CDN and returns their paths. */
export const publishSheets = (contract: Contract) =>
  sheetsOf(contract).map((text, index) => {
    // Depends only on the contract and the page, so publishing again reuses the same paths.
    const path = `contracts/${contract.id}/${index + 1}.svg`
    documents.set(path, { type: 'image/svg+xml', text })
    return path
  })
