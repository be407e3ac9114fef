import { openPage, parseAddress } from '@/kit/pages'

/** Opens a link from external content. It never opens a page of the app, which could be made to show a false result. */
export function openLink(address: string) {
  const isLocal = /^(#|\/(?!\/))/.test(address) || parseAddress(address)
  if (!isLocal) void openPage('pages/web/web_rule', { url: address })
}
