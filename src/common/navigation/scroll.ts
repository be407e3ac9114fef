/** Scrolls the page that holds `element` back up to `top`, so that a reloaded list is read from its first row. */
export function scrollBackUp(element: Element | null, top = 0) {
  const scroller = element?.closest('.scroll')
  if (scroller && scroller.scrollTop > top) scroller.scrollTop = top
}
