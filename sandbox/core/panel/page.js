/**
 * Keeps the panel's sections in step with the server by polling. Once a second `refresh` fetches
 * the sections' HTML for the query in `view` and hands changed ones to `draw`; `drawn` remembers
 * the last HTML used for each. Forms go through `send`, which posts them and then redraws their
 * own section at once. The search only hides and unfolds what is already drawn, so `draw` has to
 * apply it again.
 */
const view = { find: '', phone: sessionStorage.phone ?? '1' }
const drawn = {}
const touched = new WeakMap()
const partOf = element => element.closest('[data-part]')

/** A section isn't redrawn while somebody is typing in it. */
const isBusy = part => part.contains(document.activeElement) || Date.now() - (touched.get(part) ?? 0) < 20_000

async function refresh(now) {
  const parts = await fetch(`/sandbox/parts?${new URLSearchParams(view)}`).then(reply => reply.json())
  for (const part of document.querySelectorAll('[data-part]')) {
    const html = parts[part.dataset.part]
    // A section skipped as busy isn't noted in `drawn`, so a later poll tries it again. `now`
    // overrides only the busy check.
    if (drawn[part.dataset.part] === html || (part !== now && isBusy(part))) continue
    drawn[part.dataset.part] = html
    draw(part, html)
  }
}

function draw(part, html) {
  const fresh = document.createElement('template')
  fresh.innerHTML = html
  for (const open of part.querySelectorAll('details[open]')) {
    const again = fresh.content.getElementById(open.id)
    if (!again) continue
    again.open = true
    // An entry's body is fetched when it opens, so the loaded one moves over to stay visible.
    if (again.matches('.entry')) again.lastElementChild.replaceWith(open.lastElementChild)
  }
  // Measured before the swap: at 200 of 1000, growing to 1100 scrolls to 300, which holds the view
  // when rows arrive above it.
  const { scrollTop, scrollHeight } = part
  part.replaceChildren(fresh.content)
  showFound()
  if (scrollTop) part.scrollTop = scrollTop + part.scrollHeight - scrollHeight
}

const search = document.querySelector('#search')
let isSearching = false

/** Leaves only what holds the word in the search field, unfolded. */
function showFound() {
  const word = search.value.trim().toLowerCase()
  const holdsWord = element => element.textContent.toLowerCase().includes(word)
  // Clearing the word still needs one pass, which unhides and folds everything; after that, folds
  // opened by hand are left alone.
  if (!word && !isSearching) return
  isSearching = word !== ''
  document.body.classList.toggle('searching', isSearching)
  for (const fold of document.querySelectorAll('.fold')) {
    const [title, ...rows] = fold.children
    for (const row of rows) row.hidden = !holdsWord(title) && !holdsWord(row)
    fold.hidden = !holdsWord(title) && rows.every(row => row.hidden)
    fold.open = isSearching && !fold.hidden
  }
}
search.addEventListener('input', showFound)

let messageTimer
function showMessage(text, failed) {
  const box = document.querySelector('output')
  box.textContent = text
  box.className = failed ? 'bad' : ''
  clearTimeout(messageTimer)
  messageTimer = setTimeout(() => (box.textContent = ''), 4000)
}

async function send(form, body = new URLSearchParams(new FormData(form))) {
  const reply = await fetch(`/sandbox/do/${form.dataset.do}`, { method: 'POST', body })
  const part = partOf(form)
  touched.delete(part)
  if (!reply.ok) showMessage(reply.status === 400 ? await reply.text() : `It failed (${reply.status})`, true)
  else if (!('atOnce' in form.dataset)) showMessage('Done')
  await refresh(part)
}

document.addEventListener('submit', event => {
  event.preventDefault()
  const { question } = event.target.dataset
  if (!question || confirm(question)) void send(event.target)
})
document.addEventListener('change', ({ target }) => {
  const { form, name, value } = target
  // `atOnce` holds the id, and only the changed field is sent.
  if (form && 'atOnce' in form.dataset) void send(form, new URLSearchParams({ id: form.dataset.atOnce, name, value }))
})
document.addEventListener('input', ({ target }) => partOf(target) && touched.set(partOf(target), Date.now()))
// `toggle` doesn't bubble, so the listener has to capture.
document.addEventListener(
  'toggle',
  async ({ target }) => {
    if (!target.open || !target.matches('.entry')) return
    const body = await fetch(`/sandbox/log/${target.id.slice('entry'.length)}`)
    target.lastElementChild.innerHTML = await body.text()
  },
  true,
)

document.querySelector('#find').addEventListener('input', ({ target }) => {
  view.find = target.value
  void refresh()
})
const phones = document.querySelector('#phones')
function choosePhone(phone) {
  view.phone = sessionStorage.phone = phone
  for (const button of phones.children) button.ariaPressed = button.value === phone
}
phones.addEventListener('click', ({ target }) => {
  if (!target.value) return
  choosePhone(target.value)
  void refresh(document.querySelector('[data-part=phone]'))
})
choosePhone(view.phone)

void refresh()
// A failed poll is dropped and the next tick tries again.
setInterval(() => document.hidden || refresh().catch(() => {}), 1000)
