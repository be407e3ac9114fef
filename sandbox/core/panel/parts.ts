import { html } from 'hono/html'

/* Pieces that the panel's parts share. `html` escapes whatever it is given. */

export type Html = ReturnType<typeof html>

export const time = (at: number) => new Date(at).toLocaleTimeString('en-GB')
export const avatar = (path: string) => html`<img class="face" src="/files/${path}" alt="" />`
/** Choices are texts, or pairs of what is sent and what is read. */
export const select = (name: string, chosen: string, choices: readonly (string | readonly [string, string])[]) =>
  html`<select name="${name}">
    ${choices.map(choice => {
      const [value, text] = typeof choice === 'string' ? [choice, choice] : choice
      return html`<option value="${value}" ${value === chosen ? 'selected' : ''}>${text}</option>`
    })}
  </select>`
