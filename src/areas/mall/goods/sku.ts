import type { Id } from '@/config/request'

/** The key of a value combination in `sku_list`. */
export const skuKey = (values: Id[]) => values.join('')

/** The SKU for the chosen values. Goods without specs have a single one. */
export const skuOf = <Sku>(map: Record<string, Sku>, chosen: Id[], unlisted?: Sku): Sku | undefined =>
  map[skuKey(chosen)] ?? unlisted ?? Object.values(map)[0]

/** The choice with one group's value replaced; undefined if that combination doesn't exist. */
export function withValue(map: object, chosen: Id[], group: number, value: Id): Id[] | undefined {
  const next = Object.assign([...chosen], { [group]: value })
  return Object.hasOwn(map, skuKey(next)) ? next : undefined
}

/** Parses a SKU's JSON list of value ids. An empty string means none. */
export const readValues = (text: string | undefined): Id[] => (text ? JSON.parse(text) : [])
