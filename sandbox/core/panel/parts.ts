import { html } from 'hono/html'

/* Helpers shared by the panel's sections. `html` escapes its values. */

export const time = (at: number) => new Date(at).toLocaleTimeString('en-GB')
export const avatar = (path: string) => html`<img class="face" src="/files/${path}" alt="" />`
/** A box that opens at a tap, or when the panel's search finds one of its rows. */
export const fold = (title: string, rows: unknown[]) =>
  html`<details class="fold" id="fold ${title}">
    <summary>${title} <small>${rows.length}</small></summary>
    ${rows}
  </details>`
/** Each choice is a string or a pair of value and label. */
export const select = (name: string, chosen: string, choices: readonly (string | readonly [string, string])[]) =>
  html`<select name="${name}">
    ${choices.map(choice => {
      const [value, text] = typeof choice === 'string' ? [choice, choice] : choice
      return html`<option value="${value}" ${value === chosen ? 'selected' : ''}>${text}</option>`
    })}
  </select>`
