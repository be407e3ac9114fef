type Id = string | number

/** The key under which the host lists a combination of values. */
export const skuKey = (values: Id[]) => values.join('')

/** What a choice leads to. Where there is nothing to choose, there is one. */
export const skuOf = <Sku>(map: Record<string, Sku>, chosen: Id[], unlisted?: Sku): Sku | undefined =>
  map[skuKey(chosen)] ?? unlisted ?? Object.values(map)[0]

/** The choice with another value in one group; undefined: that combination isn't made. */
export function withValue(map: object, chosen: Id[], group: number, value: Id): Id[] | undefined {
  const next = Object.assign([...chosen], { [group]: value })
  return Object.hasOwn(map, skuKey(next)) ? next : undefined
}

/** The values that a goods record names as JSON; an empty text names none. */
export const readValues = (text: string | undefined): Id[] => (text ? JSON.parse(text) : [])
