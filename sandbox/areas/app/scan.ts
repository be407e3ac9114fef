import type { Handlers } from '../../core/handlers'
import { people } from '../../core/people'
import { refuse } from '../../core/refuse'

/**
 * What a QR code says to the host: as "live?live_id=3" behind "/web/outside?qrcode=", or as the JSON of a card,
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
  /** A share code is what was shared, its id and who shared it, and may end in more, as JSON. */
  'share/bind': ({ share_code }) => {
    const [, source = '', source_key = '', sharer, ext = '{}'] = /^(\w+)-(.+?)-(\d+)(?:-(.+))?$/.exec(share_code) ?? []
    if (!people.get(sharer)) refuse('分享码无效')
    return { share_code_data: { code: share_code, source, source_key, ext } }
  },
} satisfies Partial<Handlers>
