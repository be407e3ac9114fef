import { html, raw } from 'hono/html'
import { routes, type PageWindow } from '@/routes'
import { phoneOf } from '../../services/phone'
import { listedPages, sampleHash, type ListedPage, type PageSample } from '../pages'
import { byAccount, logIn, people } from '../people'
import { fold } from './parts'

function pageLink({ name, route }: ListedPage) {
  const { title }: PageWindow = routes[route]
  return html`<a href="/sandbox/open?${new URLSearchParams({ page: name })}" target="phone1">
    <b>${title}</b> ${name.replace('pages/', '')}
  </a>`
}

/** A link to every page, by area. */
export function pagesPart(origin: string) {
  const pages = listedPages(origin)
  const areaOf = ({ folder }: ListedPage) => folder.split('/')[0]!
  return html`
    <h2>Pages <small>each opens on phone 1, with an account and a query that fill it</small></h2>
    <div class="folds">
      ${[...new Set(pages.map(areaOf))].map(area => fold(area, pages.filter(page => areaOf(page) === area).map(pageLink)))}
    </div>
  `
}

/** A web page that empties a phone, logs the sample's account in and starts the app at the sample's page. */
export function phoneLauncher(sample: PageSample, phone: string, origin: string) {
  const person = byAccount(sample.as ?? '')
  // As the app does at a login and a logout: what is pushed to the phone belongs to its user.
  const { pushId } = phoneOf(phone)
  for (const other of people.filter(known => known.pushId === pushId)) other.pushId = undefined
  if (person) person.pushId = pushId
  const start = {
    prefix: phone === '1' ? '' : `phone${phone}.`,
    stored: { ...(person && { userinfo: logIn(person, origin) }), ...sample.stored },
    data: sample.data,
    address: `/${phone === '1' ? '' : `?${new URLSearchParams({ phone })}`}${sampleHash(sample)}`,
  }
  return html`<script>
    const { prefix, stored, data, address } = ${raw(JSON.stringify(start).replaceAll('<', '\\u003c'))}
    for (const key of Object.keys(localStorage))
      if (prefix ? key.startsWith(prefix) : !/^phone\\w+\\./.test(key)) localStorage.removeItem(key)
    for (const [key, value] of Object.entries(stored)) localStorage.setItem(prefix + key, JSON.stringify(value))
    if (data !== undefined) sessionStorage.launchData = JSON.stringify(data)
    location.replace(address)
  </script>`
}
