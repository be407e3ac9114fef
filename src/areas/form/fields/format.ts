import type { SurveyField } from '../api'

/** A field's rules under the host's keys. A bound that the host left out or left empty is undefined. */
export interface Format {
  require: boolean
  /** Whether `min` and `max` are tested. */
  scope: boolean
  min?: number
  /** For a text its length, for a picture its size in KB. */
  max?: number
  /** What a text must be: "mobile", "email", "idcard" or "numeric". */
  value: string
  unsigned_int: boolean
  keep_two: boolean
  /** The exact number of pictures. */
  count?: number
  max_count?: number
  min_count?: number
}

/** Of two pairs with the same key, the later one holds. */
export function foldFormat(valid: SurveyField['type']['valid']): Format {
  const pairs = new Map(Array.isArray(valid) ? valid.map(pair => [pair?.key, pair?.value]) : [])
  function number(key: string) {
    const parsed = parseFloat(String(pairs.get(key)))
    return Number.isNaN(parsed) ? undefined : parsed
  }
  const flag = (key: string) => number(key) === 1
  return {
    require: flag('require'),
    scope: flag('scope'),
    min: number('min'),
    max: number('max'),
    value: String(pairs.get('value') ?? ''),
    unsigned_int: flag('unsigned_int'),
    keep_two: flag('keep_two'),
    count: number('count') || undefined,
    max_count: number('max_count'),
    min_count: number('min_count'),
  }
}
