import { shallowReactive } from 'vue'
import { payloadWithMarks } from './marks'
import type { Message } from './types'

const known = new Map<string, WeakRef<Message>>()
const cleared = new FinalizationRegistry((ID: string) => known.get(ID)?.deref() ?? known.delete(ID))

export const findRecord = (ID: string) => known.get(ID)?.deref()

/** A record is one user's view of a message: its side, its conversation, whether he has deleted it. */
export const forgetRecords = () => known.clear()

/** Keeps one reactive record per message id, so that every holder sees its changes. */
export function upsertRecord(fresh: Message): Message {
  const held = findRecord(fresh.ID)
  if (!held) {
    const made = shallowReactive(fresh)
    known.set(fresh.ID, new WeakRef(made))
    cleared.register(made, fresh.ID)
    return made
  }
  const isSame =
    held.status === 'success' &&
    held.version === fresh.version &&
    held.isRevoked === fresh.isRevoked &&
    !fresh.isDeleted
  if (isSame) return held
  if (held.status !== 'success' || fresh.isRevoked) return Object.assign(held, fresh)
  const { type, cloudCustomData } = held
  return Object.assign(held, fresh, { type, payload: payloadWithMarks(held, fresh), cloudCustomData })
}
