/** In px, whatever the font size. */
export const lineHeight = 33
export const titleBarHeight = 36
/** Left free below the text. */
const footHeight = 20

/** The height of a page's text, in whole lines. `free` is the window's height below the status bar. */
export const textWindowHeight = (free: number) =>
  lineHeight * Math.max(1, Math.round((free - titleBarHeight - footHeight) / lineHeight))

type Box = Pick<DOMRect, 'left' | 'width'>

/**
 * A chapter flows into columns, one for each page, so that the browser itself never cuts a line or a picture. This is
 * the page on which `box` lies. Being a ratio, it holds at any zoom.
 */
export const pageOfBox = (box: Box, firstPage: Box) =>
  firstPage.width ? Math.max(0, Math.floor((box.left + box.width / 2 - firstPage.left) / firstPage.width)) : 0
