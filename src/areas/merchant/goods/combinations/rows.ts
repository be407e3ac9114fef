import type { Id } from '@/config/request'
import type { Numeric, SpecValue } from '../api'

/** What a merchant enters for one combination, as typed. */
export interface Entries {
  price: string
  /** The online editor calls it the business partner's price. */
  memberPrice: string
  stock: string
  /** An address or a path. */
  picture: string
  /** The upload's key; empty for a picture that came with the goods. */
  pictureKey: string
}

export interface Combination extends Entries {
  /** Equal keys mean the same combination. */
  key: Id
  title: string
  /** One value of each spec; empty where the host makes the combinations. */
  valueIds: Id[]
}

/** Entries from values that the host or a storage key may hold as numbers or not at all. A zero is a value. */
export function entriesOf(given: { [Name in keyof Entries]?: Numeric | null } = {}): Entries {
  const text = (name: keyof Entries) => String(given[name] ?? '')
  return {
    price: text('price'),
    memberPrice: text('memberPrice'),
    stock: text('stock'),
    picture: text('picture'),
    pictureKey: text('pictureKey'),
  }
}

export const keyOf = (valueIds: Id[]) => valueIds.join(',')

/** A blank row for one value of each spec. */
export function rowOf(values: SpecValue[]): Combination {
  const valueIds = values.map(({ id }) => id)
  return { key: keyOf(valueIds), title: values.map(value => value.attr_value).join(' '), valueIds, ...entriesOf() }
}

/** Blank rows for all combinations; the first spec changes slowest. None if one has no values. */
export function combine(specs: SpecValue[][]): Combination[] {
  if (!specs.length) return []
  return specs
    .reduce<SpecValue[][]>((heads, values) => heads.flatMap(head => values.map(value => [...head, value])), [[]])
    .map(rowOf)
}

/** The new rows, each with what was entered for the same combination before. */
export function keepEntries<Row extends Combination>(rows: Row[], before: (Entries & { key: Id })[]): Row[] {
  const entered = new Map(before.map(row => [String(row.key), entriesOf(row)]))
  return rows.map(row => ({ ...row, ...entered.get(String(row.key)) }))
}
