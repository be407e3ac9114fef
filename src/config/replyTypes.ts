import shapes, { type FieldType } from 'virtual:reply-types'

const isNumeric = (value: unknown) => typeof value === 'string' && /^-?\d+(\.\d+)?$/.test(value)

/** How to read a value, by what `virtual:reply-types` says of its field. */
const readers: Record<number, (value: unknown) => unknown> = {
  /** A number. */
  0: value => (isNumeric(value) ? Number(value) : value),
  /** A number or a text, such as an id: a number if it reads the same, so "12", but not "007" or "12.50". */
  [-1]: value => (isNumeric(value) && String(Number(value)) === value ? Number(value) : value),
  /** A boolean. */
  [-2]: value => (typeof value === 'number' || isNumeric(value) ? !!Number(value) : value),
}

/**
 * The host writes some numbers as texts, and some empty lists as null. Here they become what the contract declares, for
 * the whole app.
 */
export function restoreTypes<Envelope>(action: string, reply: Envelope): Envelope {
  function restore(value: any, type: FieldType | undefined): unknown {
    if (Array.isArray(type)) return value === null ? [] : restore(value, type[0])
    if (type === undefined) return value
    if (Array.isArray(value)) return value.map(item => restore(item, type))
    const shape = typeof type === 'number' ? (readers[type] ?? shapes[type]!) : type
    if (typeof shape === 'function') return shape(value)
    if (typeof value !== 'object' || !value) return value
    for (const [field, inner] of Object.entries(shape))
      for (const name of field === '*' ? Object.keys(value) : [field])
        if (name in value) value[name] = restore(value[name], inner)
    return value
  }
  return restore(reply, shapes[0]![action]) as Envelope
}
