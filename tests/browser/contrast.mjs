/**
 * Runs in the page. Lists the texts with a contrast below 4.5 to 1, or 3 to 1 for large ones. Texts over a picture, in the
 * host's articles and on what can't be used now may be paler.
 */
export function findPaleTexts() {
  const page = document.querySelector('.page:not(.under)')
  // A computed colour without a fourth number is opaque: "rgb(0, 0, 0)" gets alpha 1, "rgba(0, 0,
  // 0, 0.5)" keeps 0.5.
  const parse = colour => {
    const [red, green, blue, alpha = 1] = colour.match(/[\d.]+/g).map(Number)
    return { parts: [red, green, blue], alpha }
  }
  // Half-transparent white over black gives 255 × 0.5 + 0 × 0.5 = 127.5 for each part.
  const blend = (top, below) => top.parts.map((part, i) => part * top.alpha + below[i] * (1 - top.alpha))
  // The relative luminance of WCAG: 0 for black, 1 for white.
  const luminance = parts => {
    const [red, green, blue] = parts.map(part =>
      part > 10 ? ((part / 255 + 0.055) / 1.055) ** 2.4 : part / 255 / 12.92,
    )
    return 0.2126 * red + 0.7152 * green + 0.0722 * blue
  }
  // Sorted first, so the order of the arguments doesn't matter. Black and white give 1.05 / 0.05 =
  // 21, equal colours 1.
  const contrast = (one, other) => {
    const [dark, light] = [luminance(one), luminance(other)].toSorted((a, b) => a - b)
    return (light + 0.05) / (dark + 0.05)
  }

  /** The contrast with what lies behind the text at a point: infinite where that can't be told, on a gradient the best. */
  function contrastAt(x, y, element, colour) {
    const stack = document.elementsFromPoint(x, y)
    const text = parse(colour)
    const films = []
    // The stack runs from the topmost element down. Starting at the text's own element leaves out
    // what lies above it.
    for (const behind of stack.slice(stack.indexOf(element))) {
      const { backgroundColor, backgroundImage, opacity } = getComputedStyle(behind)
      if (behind.matches('img, video, canvas, iframe, svg :not(g, text)') || backgroundImage.includes('url('))
        return Infinity
      // The opacity of the element and of its ancestors fades the text too, so it lowers the
      // text's alpha.
      if (behind.contains(element)) text.alpha *= opacity
      const colours = (backgroundImage.match(/rgba?\(.*?\)/g) ?? [backgroundColor]).map(parse)
      if (colours.some(({ alpha }) => alpha < 1)) {
        // A translucent layer doesn't settle the backdrop, so the search goes on below it. Putting
        // each one in front leaves the lowest first, the order in which they are blended onto the
        // opaque colour.
        films.unshift(colours[0])
        continue
      }
      return Math.max(
        ...colours.map(({ parts }) => {
          const backdrop = films.reduce((below, film) => blend(film, below), parts)
          return contrast(blend(text, backdrop), backdrop)
        }),
      )
    }
    // Nothing opaque was found. Infinity is below no limit, so the text isn't reported.
    return Infinity
  }

  const found = new Set()
  const check = (element, box, colour, words) => {
    const [x, y] = [box.left + box.width / 2, box.top + box.height / 2]
    // The centre of the box decides. Outside the viewport, or where something else covers the
    // text, the element isn't in the stack and the text is skipped.
    if (!words || !box.width || !document.elementsFromPoint(x, y).includes(element)) return
    const { fontSize, fontWeight } = getComputedStyle(element)
    const isLarge = parseFloat(fontSize) >= (fontWeight >= 600 ? 18.5 : 24)
    const ratio = contrastAt(x, y, element, colour)
    // The slack follows the printed rounding: 4.46 would be shown as 4.5, so it passes.
    if (ratio < (isLarge ? 3 : 4.5) - 0.05)
      found.add(
        `pale text (${ratio.toFixed(1)} to 1): ${words.slice(0, 20)} <${element.localName} class="${element.getAttribute('class') ?? ''}">`,
      )
  }
  const exempt = ':disabled, [aria-disabled=true], [class*=-disabled], .op-45, [class*="]:op-45"] *, .under, .rich-text'
  const range = document.createRange()
  // Starts at the page's parent, so that layers beside the page are read as well. Pages under the
  // top one drop out through `exempt`.
  const walker = document.createTreeWalker(page.parentElement, NodeFilter.SHOW_TEXT)
  while (walker.nextNode()) {
    const element = walker.currentNode.parentElement
    if (element.closest(exempt)) continue
    range.selectNode(walker.currentNode)
    // Text in an SVG is painted with `fill`, not with `color`.
    const { color, fill } = getComputedStyle(element)
    check(
      element,
      range.getBoundingClientRect(),
      element instanceof SVGElement ? fill : color,
      walker.currentNode.data.trim(),
    )
  }
  // A placeholder is no text node, so the walker misses it. Its colour comes from the
  // pseudo-element, its box from the field.
  for (const field of page.querySelectorAll('input:placeholder-shown, textarea:placeholder-shown'))
    if (!field.closest(exempt))
      check(field, field.getBoundingClientRect(), getComputedStyle(field, '::placeholder').color, field.placeholder)
  return [...found]
}
