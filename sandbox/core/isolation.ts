import type { MiddlewareHandler } from 'hono'
import { otherName, servicePage } from './otherName'

/**
 * The sandbox shares the app's origin, and a foreign page in the app's web view can redirect to any address on it.
 * So the panel, which writes the app's storage, can't be framed, and all other documents get an opaque origin. There
 * storage throws, so the customer service's document keeps that of the sandbox's other name.
 */
export const isolateFromApp: MiddlewareHandler = async (call, next) => {
  await next()
  // The browser's PDF viewer doesn't start in a sandboxed document, and it has no access to storage anyway.
  if (call.res.headers.get('content-type') === 'application/pdf') return
  const { hostname, pathname } = new URL(call.req.url)
  if (hostname === otherName && pathname === servicePage) return
  call.header(
    'content-security-policy',
    /^\/sandbox(\/|$)/.test(call.req.path)
      ? "frame-ancestors 'none'"
      : 'sandbox allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox',
  )
}
