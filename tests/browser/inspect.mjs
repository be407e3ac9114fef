// Opens the sandbox's listed pages in Chromium and finds what only a real layout shows.
import { newPhone } from './chromium.mjs'
import { findPaleTexts } from './contrast.mjs'

/** @typedef {import('../../sandbox/core/pages').ListedPage} ListedPage */
/** @typedef {{ width: number, height: number, font?: number }} Screen */

/**
 * @param {string} address
 * @returns {Promise<ListedPage[]>}
 */
export const fetchListedPages = async address => (await fetch(`${address}/sandbox/pages`)).json()

/** Runs in the page. Content that a scroller or a clipping box of the page's own holds back is meant to be wider. */
export function findOverflow() {
  // A timer may just have started a slide or a popup, which lies beyond the edge until it has arrived.
  for (const animation of document.getAnimations())
    if (animation.effect.getComputedTiming().endTime < 1000) animation.finish()
  const page = document.querySelector('.page:not(.under)')
  const isClipped = element => {
    for (let box = element; box && box !== page; box = box.parentElement)
      if (!box.matches('.scroll, .van-pull-refresh') && getComputedStyle(box).overflowX !== 'visible') return true
    return false
  }
  const found = []
  const range = document.createRange()
  const walker = document.createTreeWalker(page, NodeFilter.SHOW_ELEMENT | NodeFilter.SHOW_TEXT)
  while (walker.nextNode()) {
    const node = walker.currentNode
    const element = node instanceof Element ? node : node.parentElement
    range.selectNode(node)
    const { left, right, width } = (node === element ? element : range).getBoundingClientRect()
    if (!width || (left > -1 && right < page.clientWidth + 1) || found.some(outer => outer.contains(element))) continue
    if (element.checkVisibility({ visibilityProperty: true }) && !isClipped(node.parentElement)) found.push(element)
  }
  return found.map(
    element =>
      `wider than the screen: <${element.localName} class="${element.getAttribute('class') ?? ''}"> ${element.textContent.trim().slice(0, 30)}`,
  )
}

/** Runs in the page. Also loads the pictures that would wait to be scrolled to. */
export async function findBrokenPictures() {
  const pictures = [...document.querySelectorAll('img[src]:not([src=""], .under *)')]
  for (const picture of pictures) picture.loading = 'eager'
  await Promise.allSettled(pictures.map(picture => picture.decode()))
  return pictures.filter(picture => picture.complete && !picture.naturalWidth).map(picture => picture.src)
}

/** Runs in the page. Spinners and other endless animations don't count. */
export const isMoving = () =>
  document
    .getAnimations()
    .some(({ playState, effect }) => playState === 'running' && effect.getComputedTiming().endTime < 1000)

/**
 * Opens a listed page on a phone of its own and waits until it has loaded. The caller closes `page.context()`.
 * @param {import('playwright-core').Browser} browser
 * @param {string} address
 * @param {ListedPage} listed
 * @param {Screen} screen
 */
export async function inspectPage(browser, address, { name }, { width, height, font = 100 }) {
  const page = await newPhone(browser, { width, height })
  /** @type {Set<string>} */
  const problems = new Set()
  const pending = new Set()
  let requestCount = 0
  const brokenPicture = url => problems.add(`picture doesn't load: ${url.slice(0, 200)}`)

  page.on('pageerror', error => problems.add(`page error: ${error.message}`))
  page.on('request', request => {
    if (request.resourceType() === 'media') return
    pending.add(request)
    requestCount++
  })
  page.on('requestfinished', request => pending.delete(request))
  page.on('requestfailed', request => {
    pending.delete(request)
    if (request.resourceType() === 'image' && request.failure().errorText !== 'net::ERR_ABORTED')
      brokenPicture(request.url())
  })
  // Catches backgrounds too. For an unknown path the server sends the app's HTML, with status 200.
  page.on('response', response => {
    const isBroken = response.status() >= 400 || response.headers()['content-type']?.startsWith('text/html')
    if (response.request().resourceType() === 'image' && isBroken) brokenPicture(response.url())
  })

  try {
    await page.goto(`${address}/sandbox/open?${new URLSearchParams({ page: name, font: String(font) })}`, {
      waitUntil: 'commit',
    })
    await page.waitForSelector('.page', { timeout: 45_000 })
    // Bounded, because a live stream never finishes loading.
    for (let quiet = 0, round = 0; quiet < 3 && round < 80; round++) {
      const before = requestCount
      await page.waitForTimeout(100)
      quiet = requestCount === before && !pending.size && !(await page.evaluate(isMoving)) ? quiet + 1 : 0
    }
    for (const url of await page.evaluate(findBrokenPictures)) brokenPicture(url)
    for (const problem of await page.evaluate(findOverflow)) problems.add(problem)
    for (const problem of await page.evaluate(findPaleTexts)) problems.add(problem)
  } catch (error) {
    problems.add(`couldn't be inspected: ${error.message.split('\n')[0]}`)
  }
  return { page, problems: [...problems] }
}
