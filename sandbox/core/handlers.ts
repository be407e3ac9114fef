import type { Api, BusinessApi, Data, More, PageOf, Send } from '@/config/request'
import type { Person } from './people'

/** A host gets every field as text, however the app typed it: lists and records as JSON, `null` as empty text. */
export type Texts<S> = { [K in keyof S]: S[K] extends string | undefined ? S[K] : string }

export interface Context {
  /** Who asks. Reading it refuses a guest with 401. */
  readonly user: Person
  /** Who asks, or undefined for a guest. */
  readonly visitor: Person | undefined
  readonly token: string
  readonly headers: Headers
  /** The app's test environment asks. */
  readonly test: boolean
  /** Where this host is reached, as "http://127.0.0.1:4173". */
  readonly origin: string
  readonly files: { name: string; type: string; bytes: Uint8Array }[]
}

/** A reply with more fields than `data`, or with a text beside a success. */
export class Envelope<E> {
  constructor(
    readonly data: Data<E>,
    readonly more: Partial<More<E>> & { msg?: string },
  ) {}
}

type Handler<E> = (fields: Texts<Send<E>>, context: Context) => Data<E> | Envelope<E>
/** What stands in for each action. They run in one go, so whatever they change is whole or, after a refusal before it, untouched. */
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
