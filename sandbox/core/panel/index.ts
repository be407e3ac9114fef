/*
 * Serves the control panel: the page's frame, its changing parts as JSON, and the routes that open
 * a phone, follow an invitation or log somebody in. The frame holds empty elements whose
 * `data-part` names are the keys of the `/sandbox/parts` reply. A form's `data-do` likewise names
 * an entry of `formHandlers`, which `/sandbox/do/:what` calls with the form's fields. The state
 * itself lives in the imported modules, so a part shows whatever they hold at the time of the
 * request.
 */
import { readdirSync } from 'node:fs'
import { Hono, type Context } from 'hono'
import { html, raw } from 'hono/html'
import { log } from '../log'
import css from './page.css?raw'
import { runAction, areasPart, firstAreasPart } from './areas'
import follow from './follow.js?raw'
import { entryBody, logPart, presetsPart, setPreset } from './log'
import { pagesPart, phoneLauncher } from './pages'
import { allPeoplePart, codesPart, peoplePart } from './people'
import { phonePart, pushTo, setPhone } from './phone'
import script from './page.js?raw'
import { listedPages, type PageSample } from '../pages'
import { byAccount, logIn } from '../people'
import { presets } from '../presets'
import { Refusal } from '../refuse'
import { resetState } from '../tables'

/**
 * `html` escapes what is put into it, so the stylesheet and the script need `raw`, or their quotes
 * and angle brackets would arrive as entities. Only the list of pages is rendered here with the
 * frame, because it depends on the origin alone and not on what testers do.
 */
const page = (origin: string) =>
  html`<!doctype html>
    <html lang="en">
      <head>
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width,initial-scale=1" />
        <title>Sandbox · 澄岫视界</title>
        <style>
        ${raw(css)}
      </style>
      </head>
      <body>
        <header>
          <h1>澄岫视界 <small>Sandbox</small></h1>
          <p>Everybody and everything outside the phone.</p>
          <input id="search" type="search" placeholder="Find a person, a button or a page …" />
          <a href="/sandbox/pieces">Component gallery</a>
          <form
            data-do="reset"
            data-question="Seed all data again? Everything done so far is gone, and everybody is logged out."
          >
            <button>Start afresh</button>
          </form>
        </header>
        <main>
          <div>
            <section data-part="people"></section>
            <section data-part="codes"></section>
            <div data-part="firstAreas"></div>
          </div>
          <div>
            <section data-part="presets"></section>
            <section>
              <h2>Requests <input id="find" type="search" placeholder="Filter: an action, a text, a phone …" /></h2>
              <div data-part="log"></div>
            </section>
          </div>
          <div>
            <section>
              <nav id="phones">
                ${['1', '2', '3'].map(phone => html`<button value="${phone}">Phone ${phone}</button>`)}
              </nav>
              <div data-part="phone"></div>
            </section>
          </div>
        </main>
        <section>
          <h2>Others <small>act for them, or move a deadline</small></h2>
          <div class="folds" data-part="areas"></div>
        </section>
        <section>${pagesPart(origin)}</section>
        <output></output>
        <script>
          ${raw(script)}
        </script>
      </body>
    </html>`

/** The gallery: every shared component in its states, side by side. */
const pieces = () =>
  html`<!doctype html>
    <title>Pieces · 澄岫视界</title>
    <style>
      ${raw(css)} main.pieces {
        display: flex;
        overflow-x: auto;
      }
      .pieces iframe {
        flex: none;
        width: 390px;
        height: 844px;
        border: 0;
        border-radius: 12px;
      }
    </style>
    <header>
      <h1>澄岫视界 <small>Pieces</small></h1>
      <a href="/sandbox">Sandbox</a>
    </header>
    <main class="pieces">
      ${readdirSync('src/gallery').map(
        file =>
          html`<iframe
            data-gallery
            title="${file}"
            src="/#/pages/default-page/default?gallery=${file.replace('.vue', '')}"
          ></iframe>`,
      )}
    </main>`

/** Handlers for the panel's forms. A refusal is shown to the tester. */
const formHandlers: Record<string, (form: Record<string, string>) => unknown> = {
  preset: setPreset,
  forget: ({ id }) => presets.remove(presets.get(id)!),
  phone: setPhone,
  push: pushTo,
  act: runAction,
  reset: resetState,
}

/**
 * The origin follows the name by which the caller reached the sandbox, so samples that hold full
 * URLs point back to that same host.
 */
const originOf = (call: Context) => new URL(call.req.url).origin

/** The control panel for developers and testers. */
export const panel = new Hono()
  .get('/sandbox', call => call.html(page(originOf(call))))
  .get('/sandbox/pieces', call => call.html(pieces()))
  .get('/sandbox/parts', call => {
    const { find = '', phone = '1' } = call.req.query()
    // A request renders all the parts, whichever of them has changed. `find` affects only the log
    // and `phone` only the phone's part. A new part needs an entry here and an element with the
    // same `data-part` in the page.
    const parts = {
      people: peoplePart(),
      codes: codesPart(),
      presets: presetsPart(),
      log: logPart(find),
      phone: phonePart(phone),
      firstAreas: firstAreasPart(),
      areas: html`${allPeoplePart()}${areasPart()}`,
    }
    // `String` makes plain text of what `html` returns. The parts have to render synchronously: a
    // template with a promise inside is itself a promise, and would come out as "[object
    // Promise]".
    return call.json(Object.fromEntries(Object.entries(parts).map(([name, part]) => [name, String(part)])))
  })
  .get('/sandbox/log/:id', call => {
    // The path's id is text, while log ids are numbers. Text that is no number becomes NaN, which
    // equals no id and so ends in the 404 below, as does an entry that the log has dropped to make
    // room.
    const entry = log().find(({ id }) => id === Number(call.req.param('id')))
    return entry ? call.html(entryBody(entry)) : call.text('This entry is no longer in the log', 404)
  })
  .post('/sandbox/do/:what', async call => {
    try {
      // The `await` also brings the rejection of an asynchronous handler into the `catch`. For a
      // name without a handler the body isn't even read, and the reply is the same empty success.
      await formHandlers[call.req.param('what')]?.((await call.req.parseBody()) as Record<string, string>)
      return call.text('')
    } catch (error) {
      // A refusal is an expected answer, so its text goes to the tester with status 400. Other
      // errors are thrown on and remain visible as failures of the server.
      if (error instanceof Refusal) return call.text(error.msg, 400)
      throw error
    }
  })
  .get('/sandbox/open', call => {
    const { page: name, account, font, phone = '1' } = call.req.query()
    // A `page` takes precedence, and then `account` is ignored because the sample says who logs
    // in. Without a `page` the app's index opens for the account, or for a guest if there is none.
    const sample: PageSample | undefined = name
      ? listedPages(originOf(call)).find(listed => listed.name === name)
      : { route: 'pages/tabBar/index', as: account }
    if (!sample) return call.text('No such page is listed', 404)
    // The font size is added last, so it replaces a `fontPercent` of the sample: `font=120` stores
    // the number 120. Without it the sample's storage stays as it is. The spread makes a new
    // object, so the listed sample isn't changed.
    const stored = { ...sample.stored, ...(font && { fontPercent: Number(font) }) }
    return call.html(phoneLauncher({ ...sample, stored }, phone, originOf(call)))
  })
  .get('/sandbox/follow', call =>
    call.html(
      html`<script>
        ${raw(follow)}
      </script>`,
    ),
  )
  .get('/sandbox/pages', call => call.json(listedPages(originOf(call))))
  .get('/sandbox/login', call => {
    const person = byAccount(call.req.query('account') ?? '')
    return person ? call.json(logIn(person, originOf(call))) : call.text('Nobody has this account', 404)
  })
