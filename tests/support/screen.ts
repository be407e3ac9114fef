import { screen, type ByRoleMatcher } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { until } from './wait'

/** A string is the whole text of an element, a RegExp a part of it. */
type Text = string | RegExp

/** Pages under the top one and closed popups stay in the document. */
export const isShown = (element: Element | null) =>
  !!element && !element.closest('.under, [hidden], [style*="display: none"]')

const matches = (found: string, text: Text) => (typeof text === 'string' ? found.trim() === text : text.test(found))
const allShown = (text: Text) => screen.queryAllByText(found => matches(found, text)).filter(isShown)

const textOf = (node: Node): string =>
  node instanceof Element
    ? isShown(node)
      ? [...node.childNodes].map(textOf).join(' ')
      : ''
    : node instanceof Comment
      ? ''
      : node.textContent!

/** Waits for `find`; the failure says what the screen shows instead. */
const waitOnScreen = <T>(find: () => T) =>
  until(find).catch((error: Error) => {
    const missing = /^"(.+)" is not shown$/.exec(error.message)?.[1]
    const longer = missing && screen.queryAllByText(found => found.includes(missing)).find(isShown)?.textContent
    if (longer) error.message += `: to find a part of "${longer.trim().slice(0, 80)}", use a RegExp`
    error.message += `\nAt ${location.hash}: ${textOf(document.body).replace(/\s+/g, ' ').slice(0, 1500)}`
    throw error
  })

function only(found: HTMLElement[], text: Text) {
  if (found.length === 1) return found[0]!
  throw new Error(found.length ? `"${text}" is shown ${found.length} times` : `"${text}" is not shown`)
}

/** The toasts since the user's last action. On a loaded machine one can time out before the test gets to look. */
const recentToasts: string[] = []
export const noteToast = (text: string) => void (text && recentToasts.push(text))
/** Those that no `see` has waited for. Ask for them here, as `shown.toast` is empty again after two seconds. */
export const toasts = () => [...recentToasts]
export const forgetToasts = () => void (recentToasts.length = 0)
for (const action of ['click', 'keydown']) addEventListener(action, forgetToasts, true)

/** Waits until exactly one shown element has this text. */
export const see = (text: Text) =>
  waitOnScreen(() => {
    const found = allShown(text)
    const at = recentToasts.findIndex(toast => matches(toast, text))
    const toast = at < 0 ? undefined : recentToasts.splice(0, at + 1).at(-1)
    if (toast && !found.length) return Object.assign(document.createElement('span'), { textContent: toast })
    return only(found, text)
  })

/** Waits until no shown element has this text. */
export const gone = (text: Text) =>
  waitOnScreen(() => {
    if (allShown(text).length) throw new Error(`"${text}" is still shown`)
  })

const covers = '.over:not(.pointer-events-none), .van-overlay'
const levelOf = (element: Element) => Number(element instanceof HTMLElement && element.style.zIndex) || 0
/** Whether a dialog, a mask or a popup lies over the element. Without a layout, only the document can tell. */
function isCovered(element: Element) {
  const covering = [...document.querySelectorAll(covers)].filter(isShown).filter(isStaying)
  return covering.some(cover => {
    if (cover.contains(element)) return false
    if (!cover.matches('.van-overlay')) return !element.closest('.over')
    // A popup has the level of its overlay.
    for (let above: Element | null = element; above; above = above.parentElement)
      if (above.matches('.over') || levelOf(above) >= levelOf(cover)) return false
    return true
  })
}

const isStaying = (element: Element) => !element.closest('[class*="-leave-active"]')

async function tapWhenReady(find: () => HTMLElement, name: Text) {
  const target = await waitOnScreen(() => {
    if (document.querySelector('.sliding')) throw new Error('The page is still sliding')
    const found = find()
    if (found.closest('[disabled], [aria-disabled="true"], .van-button--loading'))
      throw new Error(`"${name}" is disabled`)
    if (isCovered(found)) throw new Error(`"${name}" lies under a dialog or a mask`)
    return found
  })
  await user.click(target)
}

/** Taps a text once the page stands and its button is enabled. For an impatient tap use `user.click(await see(…))`. */
export const tap = (text: Text) => tapWhenReady(() => only(allShown(text).filter(isStaying), text), text)

/** Finds a button by its accessible name, which may go on with a figure: "点赞 12". */
export const named = (name: Text) => (found: string) =>
  matches(found, name) || matches(found.replace(/ [\d.]+万?赞?$/, ''), name)

/** As `tap`, by accessible name: for icon buttons. Of several it takes the last, which lies on top. */
export const press = (name: Text, role: ByRoleMatcher = 'button') =>
  tapWhenReady(
    () =>
      only(
        screen
          .queryAllByRole(role, { name: named(name) })
          .filter(isShown)
          .filter(isStaying)
          .slice(-1),
        name,
      ),
    name,
  )

/** Replaces what stands in the field with this placeholder. */
export async function type(hint: string, text: string) {
  const field = await waitOnScreen(() =>
    only(screen.queryAllByPlaceholderText(hint).filter(isShown).filter(isStaying).slice(0, 1), hint),
  )
  await user.clear(field)
  await user.type(field, text)
}
