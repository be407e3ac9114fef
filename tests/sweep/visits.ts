import { fireEvent } from '@testing-library/dom'
import { expect, onTestFinished, vi } from 'vitest'
import { sampleHash, type ListedPage } from '../../sandbox/core/pages'
import { byAccount } from '../../sandbox/core/people'
import { openApp, settle, shopper } from '../support/app'
import { emptyListsAsNull, numbersAsTexts } from '../support/changeReply'
import { logInAgain } from '../support/logInAgain'
import { refusedActions } from '../support/refusals'
import { nextCall } from '../support/presets'
import { until } from '../support/wait'

const now = Date.now()
const refuseEverything = () => nextCall('', { msg: '操作失败', times: 0 })
/** What the app gives up after many seconds, it gives up at once. */
function shortenLongWaits() {
  const { setTimeout } = globalThis
  vi.stubGlobal('setTimeout', (run: () => void, ms = 0) => setTimeout(run, ms > 5000 ? ms / 100 : ms))
}
const topRoute = () => document.querySelector<HTMLElement>('.page:not(.under)')?.dataset.route

/**
 * What can be read on the page on top: texts, field values and hints, but no toast, since that goes by the real clock.
 * With `below`, all that the screen and the pages below it hold.
 */
function readWords({ below = false } = {}) {
  const isRead = (element: Element | null) => below || !element?.closest('.under, [role=status] > .over')
  const fields = [...document.querySelectorAll<HTMLInputElement>('input, textarea')].filter(isRead)
  const words = fields.flatMap(field => [field.value, field.placeholder])
  const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
  while (walker.nextNode()) if (isRead(walker.currentNode.parentElement)) words.push(walker.currentNode.textContent!)
  return words.map(text => text.trim()).filter(Boolean)
}

/** Except on panes beside the screen, which load once they are swiped to, and behind the note that there is no network. */
const skeletons = () =>
  document.querySelector('[src$="noNetwork.png"]')
    ? []
    : [...document.querySelectorAll('.page:not(.under) .skeleton')].filter(
        found => !found.closest('section[aria-hidden="true"]'),
      )

/** Words that reveal a missing or wrongly typed value. */
const brokenWords = () =>
  readWords({ below: true }).filter(text => /undefined|null|NaN|\[object|Invalid Date/.test(text))

/** Opens a page and checks what must hold whatever the host does. */
async function visit(...opening: Parameters<typeof openApp>) {
  const errors: unknown[] = []
  const collect = (error: unknown) => void ((error as Error | undefined)?.name !== 'Unanswered' && errors.push(error))
  // Vitest would report them for the whole run, without naming the page.
  process.on('unhandledRejection', collect).on('uncaughtException', collect)
  onTestFinished(() => {
    process.off('unhandledRejection', collect).off('uncaughtException', collect)
    if (errors.length) throw errors[0]
  })

  // happy-dom has no canvas.
  vi.doMock('@/common/share/canvas', async original => ({
    ...(await original<object>()),
    draw: async () => 'blob:picture',
    drawCode: async () => 'blob:code',
  }))
  // The clock stands, so that two visits show the same times.
  vi.setSystemTime(now)
  await openApp(...opening)
  await vi.waitFor(() => expect(topRoute(), 'the page on top').toBeDefined())
  await settle()
  const { shown } = await import('@/kit/dialogs')
  await vi.waitFor(() => {
    expect(shown.loadings, 'loading masks that stay').toEqual([])
    expect(document.querySelector('.page:not(.under) .loading'), 'a page cover that stays').toBeNull()
    expect(skeletons(), 'skeletons that stay').toEqual([])
  })
  expect(brokenWords(), 'broken words').toEqual([])
}

export async function asListed(page: ListedPage) {
  const { route, forwardsTo = route, refused = [] } = page
  await visit(sampleHash(page), page)
  await vi.waitFor(() => expect(topRoute(), 'the page on top').toBe(forwardsTo))
  const unexpected = refusedActions().filter(action => !refused.includes(action))
  expect(unexpected, 'refused actions').toEqual([])
  usualWords.set(page.name, readWords())
}

/** Another page covers this one for a moment. */
async function leaveAndReturn() {
  const { openPage, goBack } = await import('@/kit/pages')
  await openPage('pages/template/contact/contact')
  await settle()
  await goBack()
  await settle()
}

/** What has been typed and all that is shown must outlast a glance at another page, which reads the data again. */
export async function returnedTo(page: ListedPage) {
  await visit(sampleHash(page), page)
  await leaveAndReturn() // a live room shows its likes from its first return on
  for (const field of document.querySelectorAll<HTMLInputElement>('textarea, input:not([type]), input[type=text]'))
    if (!field.value && !field.readOnly && !field.disabled) fireEvent.input(field, { target: { value: '1' } })
  await settle()
  const words = readWords()
  await leaveAndReturn()
  // The reader goes on loading chapters.
  await until(() => expect(readWords()).toEqual(expect.arrayContaining(words)), 500)
}

/** As after a reload or from a stale link. */
export const withoutInputs = ({ route, as }: ListedPage) => visit(`#/${route}`, { as })
export const refused = (page: ListedPage) =>
  visit(sampleHash(page), { ...page, prepare: () => (refuseEverything(), shortenLongWaits()) })
export const offline = (page: ListedPage) =>
  visit(sampleHash(page), { ...page, offline: true, prepare: shortenLongWaits })

/** The words of the pages opened as listed. */
const usualWords = new Map<string, string[]>()

/** Fails unless the words become these. */
const expectWords = (words: string[] | undefined) => until(() => expect(readWords()).toEqual(words), 500)

export async function withOtherTypes(page: ListedPage) {
  if (!usualWords.has(page.name)) await asListed(page)
  await visit(sampleHash(page), { ...page, changeReply: reply => emptyListsAsNull(numbersAsTexts(reply)) })
  await expectWords(usualWords.get(page.name))
}

/**
 * The next user of the phone reads nothing that the sample's user has left. The host refuses him the page's data, so
 * that none of his own covers it.
 */
export async function afterAnotherUser(page: ListedPage) {
  const next = page.as === shopper ? '13800000002' : shopper
  async function open(address: string, data?: unknown) {
    const { openAddress } = await import('@/kit/pages')
    openAddress(address, data)
    await settle()
  }
  await visit('', { as: next })
  refuseEverything()
  await open(sampleHash(page))
  const wordsAlone = readWords()

  await visit('', page)
  await open(sampleHash(page), page.data)
  if (page.route.startsWith('pages/tabBar/')) await open('#/pages/tabBar/index') // a tab that is shown opens at the login
  await logInAgain(byAccount(next)!.id)
  refuseEverything()
  await open(sampleHash(page))
  await expectWords(wordsAlone)
}
