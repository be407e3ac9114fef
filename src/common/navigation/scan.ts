/*
 * Turns the text of a scanned QR code into a page and opens it. `scan` gets permissions and a text
 * and hands it to `openCode`, where `targetOf` tries three forms in turn: a link with `qrcode`, a
 * link with `code`, and JSON. Tables of small functions then map the kind found to a route and its
 * query. Text that can't be read surfaces as a `SyntaxError` or `URIError`, which `openCode` turns
 * into a toast.
 */
import { accepted, request } from '@/config/request'
import { settings } from '@/config/settings'
import { scanCode } from '@/kit/device'
import { loading, toast } from '@/kit/dialogs'
import { openPage, topPage, type Query } from '@/kit/pages'
import type { Route } from '../../routes'
import { requestPermissions } from '../device/permissions'
import { useOpening } from '../data/submit'
import { bindShareCode } from '../share/binding'
import { TXIM } from '../tim'
import type { BoundShare } from '../api'

/**
 * The arguments of `openPage`, which `openCode` spreads into the call.
 */
type Target = [route: Route, query?: Query]

/**
 * The page for each `source` of a QR link. `tests/seams/codes.test.ts` scans every kind of code: add a new one there.
 */
const linkTargets = new Map<string, (params: Query, source: string) => Target | undefined>([
  ['survey', ({ id }) => ['pages/form/form', { id }]],
  ['survey_sin', ({ id }, type) => ['pages/form/signSuccess', { id, type }]],
  ['survey_sout', ({ id }, type) => ['pages/form/signSuccess', { id, type }]],
  ['live', ({ live_id }) => ['pages/Live/play', { liveId: live_id }]],
  ['live_subs', ({ id }) => ['pages/Live/liveBookingDetail', { id }]],
  ['story', ({ id }) => ['pages/story/detail', { id }]],
  ['shop', ({ id }) => ['pages/template/shop/shop', { id }]],
  [
    'goods_scan_pay',
    ({ gid, sid }) => ['pages/template/goodsDetails/goodsDetails', { id: gid, source: 'scan_pay', sid }],
  ],
  ['act', ({ id }) => ['pages/report/detail', { id }]],
  ['act_tc', ({ id }) => ['pages/train/detail', { id }]],
  ['act_r', ({ id }) => ['pages/spread/detailReport', { id }]],
  ['three_training', ({ uk }, source) => ['pages/default-page/blank', { id: uk, source }]],
  ['ticket', ({ id }, source) => ['pages/default-page/blank', { id, source }]],
  [
    'system_notice',
    ({ type, id, prv }) => {
      // A `type` that `notices` lacks gives undefined, so no page opens.
      const route = notices.get(type)
      return route && [route, { id, prv }]
    },
  ],
])
/**
 * Keyed by the `type` of a `system_notice` link. It is read when a code is looked up, not while
 * the module loads, so it can stand below `linkTargets`.
 */
const notices = new Map<unknown, Route>([
  ['inside_url', 'pages/notice/web'],
  ['outside_url', 'pages/notice/web'],
  ['html', 'pages/notice/rich'],
  ['image', 'pages/notice/detail'],
])

/** The page for each `source` of a share code. */
const shareTargets = new Map<string, (share: BoundShare) => Target>([
  ['vip_card', () => ['pages/free/vipCard']],
  ['mall_goods', ({ source_key: id }) => ['pages/template/goodsDetails/goodsDetails', { id }]],
  ['rhl_goods', ({ source_key: id }) => ['pages/hbhl/goodsDetails', { id }]],
  ['pin_goods', ({ source_key: id, ext }) => ['pages/ypjz/goodsDetails', { id, pinId: parseExt(ext).pinId }]],
  ['integral_goods', ({ source_key: id }) => ['pages/integral/goodsDetails', { id }]],
  ['daili_goods', ({ source_key: id }) => ['pages/cbean/goodsDetails', { id }]],
  ['integral_home', () => ['pages/integral/goodsList']],
  ['shop_home', ({ source_key: id }) => ['pages/template/shop/shop', { id }]],
  ['pin_home', () => ['pages/ypjz/ypjz']],
])

function parseExt(ext: BoundShare['ext']): Query {
  const params: Query | null = JSON.parse(ext ?? '')
  // The text "null" is valid JSON but holds no `pinId`. A `SyntaxError` makes `openCode` treat it
  // like malformed JSON.
  if (!params) throw new SyntaxError('The share lacks its details')
  return params
}

/** QR codes that the app itself generates: JSON whose `s` names the kind. Only the host interprets the rest. */
const cards = new Map<unknown, (text: string) => Target | Promise<Target | undefined>>([
  ['activity_signin', q => ['pages/report/signInfo', { q }]],
  ['act_r_si', q => ['pages/spread/signInfo', { q, type: 1 }]],
  ['act_r_so', q => ['pages/spread/signInfo', { q, type: 2 }]],
  ['user', chatTarget],
  ['chat_group', chatTarget],
])
/**
 * Serves both chat cards. The `source` in the host's answer picks the page, not the `s` in the
 * text.
 */
async function chatTarget(text: string): Promise<Target | undefined> {
  const { source, params } = await parse(text)
  if (source === 'user') return ['pages/chat/mail/userinfo', { imAccount: await TXIM.genAccount(params.id!) }]
  if (source === 'chat_group') return ['pages/chat/groupChat/joinGroup', { id: params.gid, sid: params.share_id }]
  return undefined
}

/** Has the host parse a code. */
const parse = (qrcode: string) => accepted(request('common/qrcodeParse', { qrcode }))

/**
 * Without the scheme and a trailing slash, so that a link matches whether it begins with http or
 * https.
 */
const site = settings.web.replace(/^\w+:\/\/|\/$/g, '')
/** The value of a parameter in a link to our web site, up to the end of the text. */
function linkParameter(text: string, name: string) {
  const start = `${site}/outside?${name}=`
  return text.includes(start) ? text.slice(text.indexOf(start) + start.length) : undefined
}

/**
 * Undefined means that the code was read but has no page here: nothing opens and no toast appears.
 */
async function targetOf(text: string): Promise<Target | undefined> {
  const qrcode = linkParameter(text, 'qrcode')
  if (qrcode !== undefined) {
    // The link carries the inner code percent-encoded. A broken escape such as "%E0%" throws a
    // `URIError`.
    const { source, params } = await parse(decodeURIComponent(qrcode))
    return linkTargets.get(source)?.(params, source)
  }
  const share_code = linkParameter(text, 'code')
  if (share_code !== undefined) {
    // Binding comes before the lookup, so it runs even for a share whose `source` has no page.
    const share = await bindShareCode(share_code)
    return share && shareTargets.get(share.source)?.(share)
  }
  // Text that isn't JSON throws a `SyntaxError` here. JSON without a known `s`, such as 123 or
  // null, gets as far as the throw below.
  const card = cards.get(JSON.parse(text)?.s)
  if (!card) throw new SyntaxError('No code of ours')
  return card(text)
}

/** Opens the page for a scanned code, unless the user has gone elsewhere meanwhile. */
export const { submit: openCode } = useOpening(async (text: string) => {
  // Noted before the first wait, to be compared once the target is known.
  const opener = topPage.value
  const done = loading()
  try {
    const target = await targetOf(text)
    if (target && topPage.value === opener) void openPage(...target)
  } catch (error) {
    // Only unreadable codes are toasted here; other failures, such as those of a request, go on to
    // the caller.
    if (!(error instanceof SyntaxError || error instanceof URIError)) throw error
    toast('无法识别该二维码内容')
  } finally {
    done()
  }
})

export const { submit: scan } = useOpening(async () => {
  // Asked one after the other: the second is not requested unless the first is granted.
  for (const name of ['CAMERA', 'READ_EXTERNAL_STORAGE'] as const)
    if ((await requestPermissions(`android.permission.${name}`)) !== 'granted') return
  // A failed scan is logged and leaves `text` undefined, so nothing opens.
  const text = await scanCode().catch(console.warn)
  if (text) await openCode(text)
})
