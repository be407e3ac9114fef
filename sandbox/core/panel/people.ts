/*
 * Renders the panel's lists of accounts and of sent codes as HTML. `personRow` builds one
 * account's row for both the short list and the searchable fold of everybody, with links from
 * `phonesFor` that open the app as that account. Nothing is changed here; each call reads the
 * tables afresh.
 */
import { html } from 'hono/html'
import { codes } from '../codes'
import { avatar, fold, time } from './parts'
import { people, type Person } from '../people'

const phones = ['1', '2', '3']
/**
 * An empty account, as in the guest's row, is still sent as `account=`. The target names the tab,
 * so a second click reuses it.
 */
const phonesFor = (account: string) =>
  html`<nav>
    ${phones.map(
      phone =>
        html`<a href="/sandbox/open?${new URLSearchParams({ account, phone })}" target="phone${phone}">${phone}</a>`,
    )}
  </nav>`

/**
 * `filter` drops the false, undefined and 0 that unmet conditions leave.
 */
const traits = ({ mode, region, wechat, disabled }: Person) =>
  [
    mode === 'son' && 'sub-account',
    !region && 'no region yet',
    wechat && 'WeChat bound',
    disabled.length && 'hidden menus',
  ].filter(Boolean)

const personRow = (person: Person) => {
  const { mobile, email, password, payPassword } = person
  // Accounts without a mobile number, such as the demo one, go by their e-mail address.
  const account = mobile || email
  return html`<div class="row">
    ${avatar(person.avatar)}
    <div>
      <b>${person.nickname}</b> ${traits(person).map(trait => html`<i class="tag">${trait}</i>`)}
      <p>${account} · ${password || '–'} · ${payPassword || '–'}</p>
    </div>
    ${phonesFor(account)}
  </div>`
}

/** The accounts that the README names, and a guest. */
export const peoplePart = () => html`
  <h2>People <small>with password and pay password; open phone 1, 2 or 3 as …</small></h2>
  ${people.filter(({ id }) => id <= 4).map(personRow)}
  <div class="row">
    ${avatar('pic/bust-in-silhouette.png')}
    <div>
      <b>A guest</b>
      <p>Nobody is logged in</p>
    </div>
    ${phonesFor('')}
  </div>
`

export const allPeoplePart = () => fold('People', people.all.map(personRow))

/**
 * With eight codes it shows the eighth down to the third; expired ones get the class `old`.
 */
export const codesPart = () => html`
  <h2>Codes <small>by SMS and mail, the last ones</small></h2>
  ${codes.all
    .slice(-6)
    .reverse()
    .map(
      ({ code, account, event, until }) =>
        html`<div class="row ${until < Date.now() && 'old'}">
          <strong class="code">${code}</strong>
          <div>
            <b>${account}</b>
            <p>${event} · until ${time(until)}</p>
          </div>
        </div>`,
    )}
  ${!codes.all.length && html`<p class="empty">None was sent yet.</p>`}
`
