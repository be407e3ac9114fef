import type { Api, BusinessApi, Data, More, PageOf, Send } from '@/config/request'
import type { Person } from './people'

/** The host receives every field as a string: arrays and objects as JSON, `null` as an empty string. */
export type Texts<S> = { [K in keyof S]: S[K] extends string | undefined ? S[K] : string }

export interface Context {
  /** The logged-in caller. Reading it refuses a guest with 401. */
  readonly user: Person
  /** The logged-in caller, or undefined for a guest. */
  readonly visitor: Person | undefined
  readonly token: string
  readonly headers: Headers
  /** Whether the call is for the test environment. */
  readonly test: boolean
  /** The host's own origin, such as "http://127.0.0.1:4173". */
  readonly origin: string
  readonly files: { name: string; type: string; bytes: Uint8Array }[]
}

/** A successful reply that has a `msg` or other fields beside `data`. */
export class Envelope<E> {
  constructor(
    readonly data: Data<E>,
    readonly more: Partial<More<E>> & { msg?: string },
  ) {}
}

type Handler<E> = (fields: Texts<Send<E>>, context: Context) => Data<E> | Envelope<E>
/** The handler for each action. Handlers are synchronous, so a call that checks before it writes is atomic. */
export type Handlers = { [A in keyof Api]: Handler<Api[A]> }
export type BusinessHandlers = { [A in keyof BusinessApi]: Handler<BusinessApi[A]> }

export function pageOf<Row>(rows: Row[], page: string | undefined, size = 10): PageOf<Row> {
  const current_page = Math.max(1, Number(page) || 1)
  return {
    data: rows.slice((current_page - 1) * size, current_page * size),
    current_page,
    last_page: Math.max(1, Math.ceil(rows.length / size)),
    per_page: size,
    total: rows.length,
  }
}

/** An empty list as some hosts write it. The app restores it by the contract. */
export const nullIfEmpty = <Row>(rows: Row[]) => (rows.length ? rows : null) as Row[]
