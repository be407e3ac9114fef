import shapes from 'virtual:reply-numbers'

function restore(value: any, shape: number): unknown {
  if (Array.isArray(value)) return value.map(item => restore(item, shape))
  if (!shape) return typeof value === 'string' && /^-?\d+(\.\d+)?$/.test(value) ? Number(value) : value
  if (typeof value !== 'object' || !value) return value
  for (const [field, inner] of Object.entries(shapes[shape]!))
    for (const name of field === '*' ? Object.keys(value) : [field])
      if (name in value) value[name] = restore(value[name], inner)
  return value
}

/** The host writes numbers as texts in places. What the contract declares as a number becomes one here, for all pages. */
export function restoreNumbers<Envelope>(action: string, reply: Envelope): Envelope {
  const shape = shapes[0]![action]
  return shape ? (restore(reply, shape) as Envelope) : reply
}
