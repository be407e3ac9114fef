import { settings } from '@/config/settings'
import { openAddress, openPage } from '@/kit/pages'

/** Follows a link of a text from outside: a page of ours opens as such, also where its full address on the web is named. */
export function openLink(address: string) {
  const ours = address.startsWith(settings.web) || address.startsWith(`${location.origin}/`)
  const own = ours ? address.slice(address.lastIndexOf('#')) : address
  // a place further down in the same text is no address
  if (!openAddress(own) && !address.startsWith('#')) void openPage('pages/web/web_rule', { url: address })
}
