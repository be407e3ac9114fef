import { requireCode } from '@/common/data/sendOnce'
import { Unanswered, type Id } from '@/config/request'
import { toast } from '@/kit/dialogs'

type Reply<Data = unknown> = { code: number; msg: string; data?: Data }

/** The data of a call that a save depends on. A refusal is told and ends the save. */
export function requireSuccess<Data>({ code, msg, data }: Reply<Data>) {
  if (code === 200) return data
  toast(msg)
  throw new Unanswered('refused')
}

/**
 * Keeps a form from making its record twice. A request that adds it goes through `add`; if that gets no answer,
 * `findAdded` looks for the record with `find`, so that the next save can change it instead.
 */
export function trackLostAdds<Attempt>(find: (lost: Attempt) => Promise<Id | undefined>) {
  let lost: Attempt[] = []
  let added: { id: Id; attempt: Attempt } | undefined

  async function add(attempt: Attempt, sending: Promise<Reply>) {
    try {
      return requireCode(await sending)
    } catch (error) {
      if (error instanceof Unanswered && error.mayHaveActed) lost.push(attempt)
      throw error
    }
  }

  /** Once found, the record is remembered: after a change, `find` may not recognise it. */
  async function findAdded() {
    for (const attempt of lost) {
      const id = await find(attempt)
      if (!id) continue
      added = { id, attempt }
      lost = []
      break
    }
    return added
  }

  /** For when the found record has been deleted. */
  const forget = () => (added = undefined)
  return { add, findAdded, forget }
}
