import type { Message } from './types'

/** The lists in a red packet's card to which each account adds itself. */
const lists = ['hasReceive', 'hasTimeout', 'hasFinish']

function parse(extension: string): Record<string, unknown> {
  try {
    return { ...JSON.parse(extension) }
  } catch {
    return {}
  }
}
const entriesOf = (list: unknown): unknown[] => (Array.isArray(list) ? list : [])

/**
 * The payload of a delivered message after a modification. The chat service may let anybody modify any message, so
 * nothing counts but new marks on a packet: words, cards and quotes stay as they were first seen.
 */
export function payloadWithMarks(shown: Message, modified: Message): Message['payload'] {
  if (shown.type !== 'TIMCustomElem' || shown.payload.data !== 'redBag' || modified.type !== 'TIMCustomElem')
    return shown.payload
  const card = parse(shown.payload.extension)
  const found = parse(modified.payload.extension)
  for (const list of lists)
    if (found[list]) card[list] = [...new Set([...entriesOf(card[list]), ...entriesOf(found[list])])]
  return { ...shown.payload, extension: JSON.stringify(card) }
}
