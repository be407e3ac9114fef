import { openPage, parseAddress } from '@/kit/pages'

/** Opens a link from external content. It never opens a page of the app, which could be made to show a false result. */
export function openLink(address: string) {
  const isLocal = /^(#|\/(?!\/))/.test(address) || parseAddress(address)
  if (!isLocal) void openPage('pages/web/web_rule', { url: address })
}

/** An address that comes from other people is opened only if it is on the web. */
export const isWebAddress = (address: string) => /^https?:\/\//i.test(address)

/** Encodes a URL for use in a query. */
export const encode = (text: string) => btoa(encodeURI(text))
/** Empty for input that `encode` didn't produce. */
export function decode(text: string) {
  try {
    return decodeURI(atob(text))
  } catch {
    return ''
  }
}
