// Runs in the app's page before the app and provides `window.phone`. The global `phone` holds the panel's settings.
/* global phone:writable, css */
const post = (path, body) =>
  fetch(`/sandbox/phone/${path}`, { method: 'POST', body: JSON.stringify(body) }).then(reply => reply.json())

/** What has failed in the page, for tests in a browser that doesn't report it. */
const seenErrors = (window.seenErrors = [])
addEventListener('error', ({ message }) => {
  // The rest is measured in the next frame.
  if (!message.startsWith('ResizeObserver loop')) seenErrors.push(message)
})
// The app's own listener, added later, takes lost replies for no error.
addEventListener('unhandledrejection', event =>
  setTimeout(() => event.defaultPrevented || seenErrors.push(String(event.reason))),
)

const pushListeners = []
const emitPush = event => {
  for (const hear of pushListeners) hear(event)
}

// Left by the panel's link to a page. Read once: a reload loses a page's data, as it does on a real phone.
const launchData = sessionStorage.launchData && JSON.parse(sessionStorage.launchData)
sessionStorage.removeItem('launchData')

window.phone = {
  launchData,
  platform: phone.platform,
  statusBarHeight: phone.statusBar,
  version: phone.version,
  networkType: () => (navigator.onLine ? phone.network : 'none'),
  onPush: hear => pushListeners.push(hear),
  async ask(kind, fields, own) {
    // Without the sandbox, fall back to the app's own implementation.
    const reply = await post('ask', { phone: phone.id, kind, fields }).catch(() => ({ does: 'own' }))
    if (kind === 'notify') return showNotice(fields)
    if (kind === 'startRecording') return own().catch(() => void (hummingSince = Date.now()))
    if (kind === 'stopRecording' && hummingSince) return stopHumming()
    if (!reply.card) return react(reply, own)
    const answered = showCard(reply.card).then(choice => react(choice, own))
    return reply.card.otherApp === 'and the app goes on' ? undefined : answered
  },
}

/** Without a microphone the phone records a melody. */
let hummingSince = 0
async function stopHumming() {
  const seconds = (Date.now() - hummingSince) / 1000
  hummingSince = 0
  const blob = await fetch(`/sandbox/phone/melody?seconds=${seconds}`).then(reply => reply.blob())
  return { path: URL.createObjectURL(blob), name: 'melody.wav', size: blob.size, type: blob.type }
}

function react({ answer, error, does }, own) {
  if (error) throw new Error(error)
  if (does === 'own') return own()
  if (does === 'reload') location.replace(location.pathname + location.search)
  return does ? new Promise(() => {}) : answer
}

/* ---- cards and notices ---- */

const make = (tag, props, ...inside) => {
  const element = Object.assign(document.createElement(tag), props)
  element.append(...inside.filter(Boolean))
  return element
}
const screen = make('div')
screen.attachShadow({ mode: 'open' }).append(make('style', { textContent: css }))
const show = element => {
  document.body.append(screen)
  screen.shadowRoot.append(element)
  return element
}
const emoji = name => make('img', { className: 'icon', src: `/files/pic/${name}.png?bare`, alt: '' })

/** Hides the document while another app covers it, as a real phone does. */
function setAway(away) {
  if (away) Object.defineProperty(document, 'visibilityState', { value: 'hidden', configurable: true })
  else delete document.visibilityState
  document.dispatchEvent(new Event('visibilitychange', { bubbles: true }))
}

function showCard({ id, icon, title, lines = [], image, typed, answers, otherApp }) {
  const field = typed && make('input', { placeholder: typed, ariaLabel: typed })
  const buttons = answers.map(label => make('button', { textContent: label }))
  const card = show(
    make(
      'dialog',
      { className: otherApp ? 'card app' : 'card' },
      make('small', { textContent: `Sandbox · phone ${phone.id}` }),
      make('header', {}, emoji(icon), make('h1', { textContent: title })),
      ...lines.filter(Boolean).map(line => make('p', { textContent: line })),
      image && make('img', { className: 'picture', src: image, alt: '' }),
      field,
      make('footer', {}, ...buttons),
    ),
  )
  card.showModal()
  if (otherApp) setAway(true)
  return new Promise(done => {
    const choose = async label => {
      for (const button of buttons) button.disabled = true
      const typed = field ? field.value.trim() : ''
      const choice = await post('answer', { id, label, typed }).catch(() => ({ error: 'The sandbox is gone' }))
      card.remove()
      if (otherApp) setAway(false)
      done(choice)
    }
    for (const button of buttons) button.onclick = () => choose(button.textContent)
    card.oncancel = event => {
      event.preventDefault()
      void choose(answers.at(-1))
    }
  })
}

function showNotice({ title, content, payload }) {
  const notice = show(
    make(
      'button',
      { className: 'notice' },
      emoji('bell'),
      make('span', {}, make('b', { textContent: title }), make('span', { textContent: content })),
    ),
  )
  notice.onclick = () => {
    notice.remove()
    emitPush({ type: 'click', data: { payload } })
  }
  setTimeout(() => notice.remove(), 8000)
}

const bar = make('div', { className: 'status' })
function drawBar() {
  const time = new Date().toLocaleTimeString('zh-CN', { hour: '2-digit', minute: '2-digit' })
  bar.replaceChildren(make('b', { textContent: time }), phone.network === 'none' ? '✈' : phone.network.toUpperCase())
}
if (phone.statusBar) {
  document.documentElement.style.setProperty('--phone-bar', `${phone.statusBar}px`)
  bar.style.height = `${phone.statusBar}px`
  drawBar()
  setInterval(drawBar, 20_000)
  addEventListener('DOMContentLoaded', () => show(bar))
}

/* ---- messages from the panel ---- */

function listen() {
  const line = new WebSocket(`${location.origin.replace(/^http/, 'ws')}/phone`)
  line.onopen = () => line.send(JSON.stringify({ phone: phone.id }))
  line.onclose = () => setTimeout(listen, 3000)
  line.onmessage = ({ data }) => {
    const { push, phone: now } = JSON.parse(data)
    if (push) return emitPush({ type: 'receive', data: push })
    // The app reads these only at launch.
    const needsReload = ['platform', 'statusBar', 'version'].some(name => now[name] !== phone[name])
    const hasNewNetwork = now.network !== phone.network
    phone = now
    if (hasNewNetwork) dispatchEvent(new Event(now.network === 'none' ? 'offline' : 'online'))
    if (needsReload) location.reload()
    else drawBar()
  }
}
listen()
