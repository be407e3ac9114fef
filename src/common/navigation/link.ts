import { settings } from '@/config/settings'
import { openAddress, openPage } from '@/kit/pages'

/** Opens a link from external content. A link to one of the app's pages, also as a full URL, opens that page. */
export function openLink(address: string) {
  const ours = address.startsWith(settings.web) || address.startsWith(`${location.origin}/`)
  const own = ours ? address.slice(address.lastIndexOf('#')) : address
  // An anchor within the same text opens nothing.
  if (!openAddress(own) && !address.startsWith('#')) void openPage('pages/web/web_rule', { url: address })
}
