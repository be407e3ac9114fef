/** Loads while the first replies are on their way. Should that fail, replies stay as the host has written them. */
const loading = import('virtual:reply-types').then(
  found => found.default,
  () => [],
)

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
export async function restoreTypes<Envelope>(action: string, reply: Envelope): Promise<Envelope> {
  const shapes = await loading
  function restore(value: any, type: (typeof shapes)[number][string] | undefined): unknown {
    if (Array.isArray(type)) return value === null ? [] : restore(value, type[0])
    if (type === undefined) return value
    if (Array.isArray(value)) return value.map(item => restore(item, type))
    if (type <= 0) return readers[type]!(value)
    if (typeof value !== 'object' || !value) return value
    for (const [field, inner] of Object.entries(shapes[type]!))
      for (const name of field === '*' ? Object.keys(value) : [field])
        if (name in value) value[name] = restore(value[name], inner)
    return value
  }
  return restore(reply, shapes[0]?.[action]) as Envelope
}
