import { listOf, type Shape } from '@/kit/shape'

/** Reads a JSON text from the host or a query. Undefined unless it holds a value of that shape. */
export function parseJson<T>(text: string | null | undefined, shape: Shape): T | undefined {
  try {
    const value: unknown = JSON.parse(text ?? '')
    return shape(value) ? (value as T) : undefined
  } catch {
    return undefined
  }
}

/** The same for a list, which is empty if it can't be read. */
export const parseList = <Item>(text: string | null | undefined, item: Shape) =>
  parseJson<Item[]>(text, listOf(item)) ?? []
