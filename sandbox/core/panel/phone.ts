/*
 * Renders the controls of one simulated phone and carries out what they submit. The settings form
 * sends each changed field by itself to `setPhone`, which alters the shared phone object and sends
 * it to the phone. The push form is sent whole to `pushTo`, which may first store a notice for the
 * phone's user. The field names written in `phonePart` are the protocol that both functions read,
 * so they have to change together.
 */
import { html } from 'hono/html'
import type { PermissionName } from '@/kit/device'
import type { Asks, NetworkType } from '@/kit/native'
import { select } from './parts'
import { notices } from '../../areas/chat/notices/table'
import { phoneOf, tabsOf, sendToPhone } from '../../services/phone'
import { simulations, type Simulation } from '../../services/phone/cards'
import { people } from '../people'
import { refuse } from '../refuse'

/**
 * The `Record` type makes the compiler demand a label for each permission name.
 */
const permissionLabels: Record<PermissionName, string> = {
  'android.permission.CAMERA': 'Camera',
  'android.permission.READ_EXTERNAL_STORAGE': 'Read the album',
  'android.permission.WRITE_EXTERNAL_STORAGE': 'Save to the album',
  'android.permission.ACCESS_FINE_LOCATION': 'Position',
  'android.permission.ACCESS_COARSE_LOCATION': 'Rough position',
  'android.permission.RECORD_AUDIO': 'Microphone',
  'android.permission.READ_CONTACTS': 'Read contacts',
  'android.permission.WRITE_CONTACTS': 'Write contacts',
  'android.permission.CALL_PHONE': 'Phone calls',
}
const networks: NetworkType[] = ['wifi', '5g', '4g', '3g', '2g', 'none']

/**
 * `data-at-once` carries the phone's id, which comes back to `setPhone` as `id`. Settings kept in
 * a nested object get a prefix and a space in their field name: "may", "answer" or "typed". The
 * text input for an answer appears only once a preset with a label is chosen and that kind of card
 * takes text.
 */
export function phonePart(id: string) {
  const phone = phoneOf(id)
  const tabs = tabsOf(phone)
  return html`
    <h2>Phone ${id} <small>${tabs ? `open in ${tabs} tab${tabs > 1 ? 's' : ''}` : 'not open'}</small></h2>
    <form class="fields" data-do="phone" data-at-once="${id}">
      <label>Network ${select('network', phone.network, networks)}</label>
      <label>Platform ${select('platform', phone.platform, ['android', 'ios'])}</label>
      <label>Status bar ${select('statusBar', String(phone.statusBar), ['0', '24', '44', '59'])}</label>
      <label>App version <input name="version" value="${phone.version}" placeholder="the newest" /></label>
      <label>Push id <input name="pushId" value="${phone.pushId}" /></label>
      <details id="may">
        <summary>What it may use</summary>
        <div class="fields">
          ${Object.entries(permissionLabels).map(
            ([name, text]) =>
              html`<label>
                ${text}
                ${select(`may ${name}`, phone.permissions[name as PermissionName] ?? '', [
                  ['', 'it has to ask'],
                  ['granted', 'allowed'],
                  ['deniedAlways', 'refused for good'],
                ])}
              </label>`,
          )}
        </div>
      </details>
      <details id="answers">
        <summary>Answers without a card</summary>
        <div class="fields">
          ${(Object.entries(simulations) as [keyof Asks, Simulation][]).map(([kind, { answers, typed }]) => {
            const preset = phone.answers[kind]
            return html`<label>
              ${kind} ${select(`answer ${kind}`, preset?.label ?? '', [['', 'show a card'], ...Object.keys(answers)])}
              ${typed && preset?.label && html`<input name="typed ${kind}" value="${preset.typed}" placeholder="${typed}" />`}
            </label>`
          })}
        </div>
      </details>
    </form>
    <form class="fields" data-do="push">
      <h3>Push a notice to it</h3>
      <input type="hidden" name="id" value="${id}" />
      <label class="wide">Title <input name="title" value="收款到账通知" /></label>
      <label class="wide">Content <input name="content" value="微信收款59.90元" /></label>
      <label>Message id <input name="message" placeholder="a new one" /></label>
      <label class="check"><input type="checkbox" name="is_show" checked /> is_show</label>
      <label class="check"><input type="checkbox" name="is_read" checked /> is_read</label>
      <button class="main">Push</button>
    </form>
  `
}

/** Changes one setting at a time, so that choices made on the phone meanwhile aren't overwritten. */
export function setPhone({ id, name = '', value = '' }: Record<string, string>) {
  const phone = phoneOf(id!)
  // "may android.permission.CAMERA" gives "may" and the permission, while a plain name such as
  // "network" leaves `of` undefined and falls through to the last branch.
  const [what, of] = name.split(' ')
  // The cast only satisfies the type; the value can also be "deniedAlways", or empty for a phone
  // that has to ask.
  if (what === 'may') phone.permissions[of as PermissionName] = value as 'granted'
  else if (what === 'answer') phone.answers[of as keyof Asks] = { label: value, typed: '' }
  else if (what === 'typed') phone.answers[of as keyof Asks]!.typed = value
  else Object.assign(phone, { [name]: name === 'statusBar' ? Number(value) : value })
  sendToPhone(phone, { phone })
}

/** Gives the phone's user the message that a tap on the push opens. Without a user it is the first seeded one. */
function addNotice(pushId: string, title = '', content = '') {
  // The user is whoever holds this push id now, so the notice follows the account logged in on the
  // phone.
  const user = people.find(person => person.pushId === pushId)?.id
  if (!user) return 1
  return notices.add({ user, category: 'system', source: '', source_id: 0, title, content, at: Date.now() }).id
}

export function pushTo({ id, title, content, message, is_show, is_read }: Record<string, string>) {
  // Browsers leave an unticked checkbox out of the form, so undefined means 0 and any text, such
  // as "on", means 1.
  const flag = (ticked: string | undefined) => (ticked ? 1 : 0)
  const phone = phoneOf(id!)
  // `refuse` throws, so a push to a closed phone leaves no notice behind.
  if (!tabsOf(phone)) refuse(`Phone ${id} isn't open`)
  // A typed message id pushes an existing message again and adds none.
  const noticeId = message || addNotice(phone.pushId, title, content)
  const params = { id: noticeId, title, content, is_show: flag(is_show), is_read: flag(is_read) }
  // The params travel as JSON text inside `content`, so the receiver has to parse them separately.
  sendToPhone(phone, { push: { content: JSON.stringify({ params }) } })
}
