import type { ShareCard } from '@/common/share'
import { asText, parseRecord } from '@/common/data/parse'
import { openPage, type Query } from '@/kit/pages'
import type { Route } from '@/routes'

/** What the router needs of a card; a moment keeps no more than `id` and `source`. */
export type SharedLink = Pick<ShareCard, 'source' | 'id'> & Partial<Pick<ShareCard, 'codeNew' | 'intro' | 'ext'>>

export interface ShareSource {
  /** "summary": the intro beside a small picture; "square" and "wide": the picture alone; "live", "replay": it fills the card. */
  look: 'summary' | 'square' | 'wide' | 'live' | 'replay'
  /** Left out: the card's `intro`. */
  foot?: string
  footIcon?: string
  /** Stands before the title in the picker … */
  label: string
  /** … and, where it differs, in the conversation list. */
  listTag?: string
  route: Route
  /** Left out: the card's `id`. Undefined as a result: the card opens nothing. */
  query?: (link: SharedLink) => Query | undefined
}

/** The group of a group buy that a share invites to. */
export const groupOf = ({ ext }: { ext?: string | null }) => asText(parseRecord(ext)?.pinId) || undefined

const goodsQuery = ({ id, codeNew = '' }: SharedLink) => ({ id, code: codeNew })

function chapterQuery(link: SharedLink) {
  const [id, cid] = String(link.id).split(',')
  return { id, cid }
}

function contractQuery({ id, intro }: SharedLink) {
  const fields = parseRecord(intro)
  if (!fields) return undefined
  const text = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? value : '')
  return { id, ...Object.fromEntries(['ts', 'source', 'aid', 'name', 'fid'].map(name => [name, text(fields[name])])) }
}

const activity = { look: 'square', label: '[活动]' } as const
const programme = { look: 'square', label: '[链接]', query: () => ({}) } as const
const headline = { look: 'wide', foot: '澄岫头条', footIcon: 'i-ri-newspaper-fill', label: '[澄岫头条]' } as const
const reading = { look: 'summary', foot: '阅读', label: '[阅读]', route: 'pages/book/read' } as const

const shareSources: Record<string, ShareSource> = {
  mall: {
    look: 'summary',
    foot: '澄岫商城',
    label: '[链接]',
    route: 'pages/template/goodsDetails/goodsDetails',
    query: goodsQuery,
  },
  live: { look: 'live', label: '[直播]', route: 'pages/Live/play', query: ({ id }) => ({ liveId: id }) },
  history: { look: 'replay', label: '[回放]', route: 'pages/Live/playVideo' },
  booking: { look: 'summary', foot: '直播预约', label: '[直播预约]', route: 'pages/Live/liveBookingDetail' },
  video: { look: 'square', label: '[短视频]', listTag: '[视频]', route: 'pages/video/playSingleVideo' },
  train: { ...activity, route: 'pages/train/detail' },
  report: { ...activity, route: 'pages/report/detail' },
  spread: { ...activity, route: 'pages/spread/detailReport' },
  community: { ...programme, route: 'pages/rereda/index' },
  classIntegral: { ...programme, route: 'pages/rereda/class' },
  partnerIntegral: { ...programme, route: 'pages/rereda/partnerList' },
  trainIntegral: { ...programme, route: 'pages/rereda/train' },
  story: { look: 'square', label: '[社群故事]', route: 'pages/story/detailNvue' },
  noticeRich: { ...headline, route: 'pages/notice/rich' },
  noticeDetail: { ...headline, route: 'pages/notice/detail' },
  book: reading,
  chapter: { ...reading, query: chapterQuery },
  contract: {
    look: 'wide',
    foot: '合同',
    footIcon: 'i-ri-contract-fill',
    label: '[合同]',
    route: 'pages/tools/contract/contractDetail',
    query: contractQuery,
  },
}

/** Undefined for a source that is neither sent nor drawn as a card. */
export const shareSourceOf = (source: string) =>
  Object.hasOwn(shareSources, source) ? shareSources[source] : undefined

type Target = Pick<ShareSource, 'route' | 'query'>
const agentGoods = 'pages/cbean/goodsDetails'
const inMoments = 'train report spread story noticeRich noticeDetail chapter book live history video booking'.split(' ')
const goodsPages = new Map<string, Route>([
  ['mall', 'pages/template/goodsDetails/goodsDetails'],
  ['cbean', agentGoods],
  ['integral', 'pages/integral/goodsDetails'],
  ['hbhl', 'pages/hbhl/goodsDetails'],
  ['ypjz', 'pages/ypjz/goodsDetails'],
])

/** Which page a source opens, by who shows the card. */
const callers = {
  conversation: shareSourceOf,
  /** Favourites and merged records. */
  stored: source => shareSourceOf(source) ?? shareSources.mall,
  linkSearch(source) {
    if (source === 'cbean') return { route: agentGoods, query: goodsQuery }
    if (source !== 'contract') return shareSourceOf(source)
    const query = (link: SharedLink) => {
      const all: Query | undefined = contractQuery(link)
      return all && { id: all.id, ts: all.ts }
    }
    return { route: shareSources.contract!.route, query }
  },
  /** A published moment, and its preview. */
  moment(source) {
    const route = goodsPages.get(source)
    if (route) return { route, query: link => ({ id: link.id, pinId: groupOf(link) }) }
    return inMoments.includes(source) ? shareSources[source] : undefined
  },
} satisfies Record<string, (source: string) => Target | undefined>

/** Opens the page of a shared thing, or nothing. */
export async function toShareDetail(link: SharedLink, caller: keyof typeof callers) {
  const target: Target | undefined = callers[caller](link.source)
  const query = target?.query ? target.query(link) : { id: link.id }
  if (target && query) await openPage(target.route, query)
}
