import type { Handlers } from '../../core/handlers'
import { people } from '../../core/people'
import { refuse } from '../../core/refuse'

/**
 * Parses a QR code: either "live?live_id=3" (the value of "/web/outside?qrcode=") or a card's JSON,
 * {"s":"user","id":3}.
 */
function read(qrcode: string): { source: string; params: Record<string, string> } {
  if (qrcode.startsWith('{')) {
    const { s: source, ...params } = JSON.parse(qrcode)
    return { source, params }
  }
  const [source = '', params] = qrcode.split('?')
  return { source, params: Object.fromEntries(new URLSearchParams(params)) }
}

export const scanActions = {
  'common/qrcodeParse': ({ qrcode }) => {
    const found = read(qrcode)
    if (!Object.keys(found.params).length) refuse('二维码已失效')
    if (found.source === 'user' && !people.get(found.params.id)) refuse('用户不存在')
    return found
  },
  /** A share code is "source-id-sharer", optionally followed by "-" and extra JSON. */
  'share/bind': ({ share_code }) => {
    const [, source = '', source_key = '', sharer, ext = '{}'] = /^(\w+)-(.+?)-(\d+)(?:-(.+))?$/.exec(share_code) ?? []
    if (!people.get(sharer)) refuse('分享码无效')
    return { share_code_data: { code: share_code, source, source_key, ext } }
  },
} satisfies Partial<Handlers>
