import { fetchListedPages, inspectPage } from './inspect.mjs'

const screens = {
  normal: { width: 390, height: 844, columns: 5 },
  small: { width: 320, height: 568, font: 130, columns: 6 },
}
/** More would make the text too small to read when a whole sheet is viewed at once. */
const rows = 2
const parallelPages = 3

const tileHtml = ({ name, picture, problems }) =>
  `<figure><figcaption class="${problems.length ? 'bad' : ''}">${name.replace('pages/', '')}</figcaption>
  <img src="data:image/png;base64,${picture.toString('base64')}"></figure>`

const sheetHtml = (tiles, { width, columns }) => `<style>
  body { display: inline-grid; grid-template-columns: repeat(${Math.min(columns, tiles.length)}, ${width}px);
    align-items: end; gap: 8px; margin: 0; padding: 8px; background: #2b2f36 }
  figure { margin: 0 }
  figcaption { padding: 4px; color: #fff; font: 600 17px sans-serif; overflow-wrap: anywhere }
  .bad { background: #d92d20 }
  img { display: block }
</style>${tiles.map(tileHtml).join('')}`

async function photograph(browser, address, pages, screen) {
  const tiles = []
  const queue = pages.entries()
  async function work() {
    for (const [index, listed] of queue) {
      const { page, problems } = await inspectPage(browser, address, listed, screen)
      tiles[index] = { name: listed.name, picture: await page.screenshot(), problems }
      await page.context().close()
      for (const problem of problems) console.log(`${listed.name}: ${problem}`)
    }
  }
  await Promise.all(Array.from({ length: parallelPages }, work))
  return tiles
}

/**
 * Writes contact sheets of the pages listed in a folder of `sandbox/areas` (or else of those whose route contains
 * `wanted`) to `.cache/sheets`. Prints their paths, and whatever the Chromium sweep would object to.
 */
export async function writeSheets(browser, address, wanted, { small }) {
  const all = await fetchListedPages(address)
  const inFolder = all.filter(({ folder }) => `${folder}/`.startsWith(`${wanted}/`))
  const pages = inFolder.length ? inFolder : all.filter(({ name }) => name.includes(wanted))
  if (!pages.length) throw new Error(`No listed page matches "${wanted}"`)

  const screen = small ? screens.small : screens.normal
  const perSheet = screen.columns * rows
  const sheet = await browser.newPage()
  for (let from = 0; from < pages.length; from += perSheet) {
    const tiles = await photograph(browser, address, pages.slice(from, from + perSheet), screen)
    const path = `${process.cwd()}/.cache/sheets/${wanted.split('/').filter(Boolean).join('.')}${small ? '-small' : ''}-${from / perSheet + 1}.png`
    await sheet.setContent(sheetHtml(tiles, screen))
    await sheet.locator('body').screenshot({ path })
    console.log(path)
  }
}
