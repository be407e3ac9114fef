import type { Handlers } from '../../core/handlers'
import { people, type Person } from '../../core/people'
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

/** A share code is "source-id-sharer", optionally followed by "-" and extra JSON. The id may be empty. */
export function readShareCode(code: string) {
  const [, source = '', source_key = '', sharer, ext = '{}'] = /^(\w+)-(.*?)-(\d+)(?:-(.+))?$/.exec(code) ?? []
  return { source, source_key, sharer: Number(sharer), ext }
}

/** What happens when a logged-in user follows a share, by its source. Each area registers its own at import. */
export const whenBound: Record<string, (sharer: number, follower: Person) => unknown> = {}

export const scanActions = {
  'common/qrcodeParse': ({ qrcode }) => {
    const found = read(qrcode)
    if (!Object.keys(found.params).length) refuse('二维码已失效')
    if (found.source === 'user' && !people.get(found.params.id)) refuse('用户不存在')
    return found
  },
  'share/bind': ({ share_code }, { visitor }) => {
    const { source, source_key, sharer, ext } = readShareCode(share_code)
    if (!people.get(sharer)) refuse('分享码无效')
    if (visitor) whenBound[source]?.(sharer, visitor)
    return { share_code_data: { code: share_code, source, source_key, ext } }
  },
} satisfies Partial<Handlers>
