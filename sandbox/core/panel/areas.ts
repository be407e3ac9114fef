/*
 * Turns the areas' cards into HTML rows whose actions are small forms, and runs the action that a
 * submitted form names. A form sends back the card's title, the row's id and the action's label,
 * and `runAction` finds the action again by these three. No row is kept in between: `rows()` is
 * called for the rendering and again for the click.
 */
import { html } from 'hono/html'
import type { Action, PanelCard, Row } from './card'
import { avatar, fold, select } from './parts'

/** Every export of a `panel.ts` is a card. */
const areas = Object.values(
  import.meta.glob<Record<string, PanelCard>>(['../../areas/**/panel.ts', '../../services/*/panel.ts'], {
    eager: true,
  }),
).flatMap(cards => Object.values(cards))

/**
 * An action's own fields can't be called "/", since that name carries the JSON triple.
 */
const form = (area: PanelCard, { id }: Row, { label, fields }: Action) =>
  html`<form data-do="act">
    <input type="hidden" name="/" value="${JSON.stringify([area.title, id, label])}" />
    ${Object.entries(fields).map(([name, value]) =>
      typeof value === 'string'
        ? html`<input name="${name}" value="${value}" placeholder="${name}" title="${name}" />`
        : select(name, value[0]!, value),
    )}
    <button>${label}</button>
  </form>`

const cardRow = (area: PanelCard, row: Row) =>
  html`<div class="row">
    ${row.picture && avatar(row.picture)}
    <div>
      <b>${row.title}</b>
      <p>${row.text}</p>
    </div>
    ${row.actions?.map(action => form(area, row, action))}
  </div>`

/** The cards at the top of the panel. */
export const firstAreasPart = () =>
  html`${areas
    .filter(({ isFirst }) => isFirst)
    .map(area => {
      const rows = area.rows()
      return html`<section>
        <h2>${area.title}</h2>
        ${rows.map(row => cardRow(area, row))} ${!rows.length && html`<p class="empty">None at the moment.</p>`}
      </section>`
    })}`

export const areasPart = () =>
  html`${areas
    .filter(({ isFirst }) => !isFirst)
    .toSorted((a, b) => a.title.localeCompare(b.title))
    .map(area =>
      fold(
        area.title,
        area.rows().map(row => cardRow(area, row)),
      ),
    )}`

export function runAction({ '/': what = '', ...typed }: Record<string, string>) {
  const [title, id, label] = JSON.parse(what)
  // The first match wins, so card titles, and ids within a card, have to be unique. JSON keeps an
  // id's type: 7 comes back as 7, not "7".
  const row = areas
    .find(area => area.title === title)
    ?.rows()
    .find(row => row.id === id)
  // If the row or the action has gone since the rendering, nothing runs.
  return row?.actions?.find(action => action.label === label)?.run(typed)
}
