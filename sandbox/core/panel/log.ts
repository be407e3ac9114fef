/*
 * Renders the request log and the form for presets, which replace or delay coming answers. The log
 * is a list of collapsed rows, and a row's details come separately from `entryBody`, so the list
 * stays small however large the replies are. Without a filter the list is thinned out per action;
 * with one the whole log is searched. Submitted presets go through `setPreset`, which merges the
 * chosen outcome with the tester's own text and delay.
 */
import { html } from 'hono/html'
import { log, type LogEntry } from '../log'
import { select, time } from './parts'
import { addPreset, outcomes, presets, type Preset } from '../presets'
import { refuse } from '../refuse'

/* ---- request log ---- */

const json = (value: unknown) => JSON.stringify(value, null, 2) ?? '–'

/** The outcome of a log entry, in short. */
function outcomeLabel({ kind, reply, instead }: LogEntry) {
  // This comes first because an entry can have both: the reply that the handler made and what the
  // phone got in its place. The label shows the phone's side.
  if (instead) return html`<i class="bad">${instead}</i>`
  // Only API replies are read as a `code` with a `msg`. For the other kinds a text is shown as it
  // is, anything else as JSON, and a missing reply as nothing.
  if (kind !== 'api')
    return html`<i>${reply === undefined ? '' : typeof reply === 'string' ? reply : JSON.stringify(reply)}</i>`
  if (!reply) return html`<i class="bad">no answer</i>`
  const { code, msg } = reply as { code: number; msg: string }
  return html`<i class="${code === 200 ? 'good' : 'bad'}">${code} ${msg}</i>`
}

/**
 * The empty `div` is the place for the details, and the number in the element's id is the one that
 * `/sandbox/log/:id` takes. The test against `undefined` lets a call of 0 ms show its time.
 */
const entryRow = (entry: LogEntry) =>
  html`<details class="entry" id="entry${entry.id}">
    <summary>
      <time>${time(entry.at)}</time> <i class="kind ${entry.kind}">${entry.kind}</i> <b>${entry.what}</b>
      <span>${entry.who}</span> ${outcomeLabel(entry)} <small>${entry.ms !== undefined && `${entry.ms} ms`}</small>
    </summary>
    <div></div>
  </details>`

/** Drops the headers that every browser sends. */
const relevantHeaders = (headers: Record<string, string>) =>
  Object.fromEntries(
    Object.entries(headers).filter(([name]) => !/^(sec-|accept|connection|host|origin|content-length)/.test(name)),
  )

/** The expanded view of a log entry. */
export const entryBody = ({ sent, headers, reply, instead }: LogEntry) => html`
  <h3>Sent</h3>
  <pre>${json(sent)}</pre>
  <h3>${instead ? `What it did, before the phone got ${instead}` : 'Reply'}</h3>
  <pre>${json(reply)}</pre>
  ${
    headers &&
    html`<h3>Headers</h3>
      <pre>${json(relevantHeaders(headers))}</pre>`
  }
`

const mostOfEach = 10

/** The newest entries, with a few of each action: a live would fill the whole list with its own. */
function latest() {
  // Reversing before counting keeps the newest: of 14 entries of one action the latest 10 pass and
  // the 4 oldest are dropped. `toReversed` copies, so the log keeps its order.
  const counts = new Map<string, number>()
  return log()
    .toReversed()
    .filter(({ what }) => {
      const count = (counts.get(what) ?? 0) + 1
      counts.set(what, count)
      return count <= mostOfEach
    })
}

export function logPart(find: string) {
  const wanted = find.toLowerCase()
  // The search covers the entry's whole JSON, so a word from a header or a reply finds it too, in
  // upper or lower case.
  const found = wanted
    ? log()
        .toReversed()
        .filter(entry => JSON.stringify(entry).toLowerCase().includes(wanted))
    : latest()
  return html`${found.slice(0, 100).map(entryRow)}
  ${!wanted && found.length < log().length && html`<p class="empty">The last ${mostOfEach} of each action. Filter by its name for more.</p>`}
  ${!found.length && html`<p class="empty">${wanted ? 'Nothing like that.' : 'Open a phone, and its requests show here.'}</p>`}`
}

/* ---- presets ---- */

const presetRow = ({ id, action, does, code, msg, ms, times }: Preset) =>
  html`<form class="row" data-do="forget">
    <input type="hidden" name="id" value="${id}" />
    <div>
      <b>${action || 'Every action'}</b>
      <p>
        ${[does === 'code' ? `${code}` : does, msg, ms && `${ms} ms`, times ? `${times} more` : 'always'].filter(Boolean).join(' · ')}
      </p>
    </div>
    <button>Remove</button>
  </form>`

/**
 * The suggestions are the distinct actions of API calls and chat messages in the log. They don't
 * limit the field, so an action that hasn't been called yet can be typed in.
 */
export const presetsPart = () => html`
  <h2>The next answer <small>whatever is true</small></h2>
  <form class="fields presets" data-do="preset">
    <label>Action <input name="action" list="actions" placeholder="every action" /></label>
    <datalist id="actions">
      ${[
        ...new Set(
          log()
            .filter(({ kind }) => kind === 'api' || kind === 'chat')
            .map(({ what }) => what),
        ),
      ].map(what => html`<option value="${what}"></option>`)}
    </datalist>
    <label>Answer ${select('outcome', '', Object.keys(outcomes))}</label>
    <label>Text <input name="msg" placeholder="as usual" /></label>
    <label>After, ms <input name="ms" type="number" min="0" placeholder="at once" /></label>
    <label>Times <input name="times" type="number" min="0" value="1" title="0: until it is removed" /></label>
    <button class="main">Set</button>
  </form>
  ${presets.all.map(presetRow)}
`

export function setPreset({ action = '', outcome = '', msg, ms, times = '1' }: Record<string, string>) {
  const chosen =
    outcomes[outcome] ?? refuse(`No answer is called "${outcome}". There are: ${Object.keys(outcomes).join(' · ')}`)
  // Later spreads win: first the neutral values, then the outcome's, then what the tester filled
  // in. A blank text or delay adds nothing, so the outcome's own stays, while a typed 0 does
  // replace its delay. Blank `times` becomes 0, which the list shows as "always".
  addPreset({
    action: action.trim(),
    code: 0,
    msg: '',
    ms: 0,
    ...chosen,
    ...(msg && { msg }),
    ...(ms && { ms: Number(ms) }),
    times: Number(times),
  })
}
