import { fireEvent } from '@testing-library/dom'
import { settle } from './wait'

/** A long press, without the wait: the app takes a context menu for one. */
export async function longPress(element: Element) {
  fireEvent.pointerDown(element)
  fireEvent.contextMenu(element)
  fireEvent.pointerUp(element)
  await settle()
}
