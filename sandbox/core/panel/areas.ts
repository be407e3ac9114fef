import { html } from 'hono/html'
import type { Action, PanelCard, Row } from './card'
import { avatar, select } from './parts'

/** Every export of a `panel.ts` is a card. */
const areas = Object.values(
  import.meta.glob<Record<string, PanelCard>>(['../../areas/**/panel.ts', '../../services/*/panel.ts'], {
    eager: true,
  }),
).flatMap(cards => Object.values(cards))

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

export const areasPart = () =>
  html`${areas.map(
    area =>
      html`<section>
        <h2>${area.title}</h2>
        ${area.rows().map(
          row =>
            html`<div class="row">
              ${row.picture && avatar(row.picture)}
              <div>
                <b>${row.title}</b>
                <p>${row.text}</p>
              </div>
              ${row.actions?.map(action => form(area, row, action))}
            </div>`,
        )}
      </section>`,
  )}`

export function runAction({ '/': what = '', ...typed }: Record<string, string>) {
  const [title, id, label] = JSON.parse(what)
  const row = areas
    .find(area => area.title === title)
    ?.rows()
    .find(row => row.id === id)
  return row?.actions?.find(action => action.label === label)?.run(typed)
}
