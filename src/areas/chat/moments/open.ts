import { useOpening } from '@/common/data/submit'
import { bindShareCode } from '@/common/share/binding'
import { usePage } from '@/kit/pages'
import type { Route } from '@/routes'
import { groupOf, toShareDetail } from '../messages/shareSources'
import type { MomentGoods } from './api'
import type { Attachment } from './record'

const goodsPages = new Map<string, Route>([
  ['rhl_goods', 'pages/hbhl/goodsDetails'],
  ['pin_goods', 'pages/ypjz/goodsDetails'],
  ['integral_goods', 'pages/integral/goodsDetails'],
  ['daili_goods', 'pages/cbean/goodsDetails'],
])

export type LinkAttachment = Extract<Attachment, { link: unknown }>

/** Opens the goods or the page that a moment shares. */
export function useOpenLink() {
  const page = usePage()
  /** The share code credits a purchase to the moment's author, and says which kind of goods these are. */
  const { submit: toGoodsDetail } = useOpening(async ({ id, share_code }: MomentGoods) => {
    const share = await bindShareCode(share_code)
    if (!share) return
    await page.open(goodsPages.get(share.source) ?? 'pages/template/goodsDetails/goodsDetails', {
      id,
      pinId: groupOf(share),
    })
  })
  return ({ kind, link }: LinkAttachment) => (kind === 'goods' ? toGoodsDetail(link) : toShareDetail(link, 'moment'))
}
