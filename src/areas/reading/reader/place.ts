import { pageOfBox } from './geometry'

/** A character of a chapter. It stays valid when the same text is drawn again or in another size. */
export interface Place {
  node: number
  offset: number
}

function textNodes(chapter: Element) {
  const walker = document.createTreeWalker(chapter, NodeFilter.SHOW_TEXT)
  const nodes: Text[] = []
  while (walker.nextNode()) if (walker.currentNode.textContent!.trim()) nodes.push(walker.currentNode as Text)
  return nodes
}

function pageOfCharacter(chapter: Element, node: Text, offset: number) {
  // From the node's start, because collapsed white space has no box of its own.
  const range = document.createRange()
  range.setStart(node, 0)
  range.setEnd(node, Math.min(offset + 1, node.length))
  const box = [...range.getClientRects()].at(-1)
  return box ? pageOfBox(box, chapter.getBoundingClientRect()) : 0
}

/** The first of `count` indexes that passes a test which all later ones pass too; `count` if there is none. */
function firstIndex(count: number, passes: (index: number) => boolean) {
  let [low, high] = [0, count]
  while (low < high) {
    const middle = (low + high) >> 1
    if (passes(middle)) high = middle
    else low = middle + 1
  }
  return low
}

/** The first character on a page of the drawn chapter. */
export function placeOfPage(chapter: Element, page: number): Place {
  const nodes = textNodes(chapter)
  const reaches = (text: Text, offset: number) => pageOfCharacter(chapter, text, offset) >= page
  const node = firstIndex(nodes.length - 1, at => reaches(nodes[at]!, Infinity))
  const text = nodes[node]
  return { node, offset: text ? firstIndex(text.length, at => reaches(text, at)) : 0 }
}

export function pageOfPlace(chapter: Element, { node, offset }: Place) {
  const text = textNodes(chapter)[node]
  return text ? pageOfCharacter(chapter, text, offset) : 0
}
