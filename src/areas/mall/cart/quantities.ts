import { onScopeDispose } from 'vue'
import { request, Unanswered } from '@/config/request'
import { session } from '@/config/session'
import { onHide } from '@/kit/pages'
import type { CartLine } from './api'

export type QuantitySaver = ReturnType<typeof useQuantitySaver>

const delay = 1000

/** Sends each line's quantity a second after its last change, or at once when the page hides or closes. */
export function useQuantitySaver() {
  /** Line id → the quantity that the host has not answered for yet. */
  const unsaved = new Map<number, number>()
  const timers = new Map<number, ReturnType<typeof setTimeout>>()
  const requests = new Map<number, Promise<void>>()
  const edits: [id: number, quantity: number][] = []
  /** Who made the changes. They outlast an expired login, but are never sent for somebody else. */
  let owner: string | undefined

  async function post(cart_id: number) {
    const goods_num = unsaved.get(cart_id)
    if (goods_num === undefined || owner !== String(session.user?.id)) return
    try {
      await request('cart/skuCartUpdate', { cart_id, goods_num, type: 1 }, { isReturn: 1 })
      if (unsaved.get(cart_id) === goods_num) unsaved.delete(cart_id)
    } catch (error) {
      // The quantity stays unsaved and goes out with the next flush; setting it twice does no harm.
      if (!(error instanceof Unanswered)) throw error
    }
  }
  /** Requests for one line go one after another, so that an older quantity never arrives last. */
  function send(id: number) {
    clearTimeout(timers.get(id))
    const next = requests.get(id)?.then(() => post(id)) ?? post(id)
    requests.set(id, next)
    return next
  }
  const flush = () => Promise.all([...unsaved.keys()].map(send))

  onHide(flush)
  onScopeDispose(flush)

  return {
    queue({ id, goods_num }: CartLine) {
      owner = String(session.user?.id)
      unsaved.set(id, goods_num)
      edits.push([id, goods_num])
      clearTimeout(timers.get(id))
      timers.set(
        id,
        setTimeout(() => send(id), delay),
      )
    },
    /**
     * Await this before a request whose reply carries quantities: it saves what is waiting.
     * The returned function corrects that reply's lines by what the host could not know yet.
     */
    async saveAll() {
      await flush()
      const failed = [...unsaved]
      const firstNewEdit = edits.length
      return (lines: CartLine[]) => {
        const newer = new Map([...failed, ...edits.slice(firstNewEdit)])
        for (const line of lines) line.goods_num = newer.get(line.id) ?? line.goods_num
      }
    },
  }
}
