/** Loads while the first replies are on their way. Should that fail, replies stay as the host has written them. */
const loading = import('virtual:reply-numbers').then(
  found => found.default,
  () => [],
)

const isNumeric = (value: unknown) => typeof value === 'string' && /^-?\d+(\.\d+)?$/.test(value)

/**
 * The host writes numbers as texts in places. What the contract declares as a number becomes one here, for all pages. What
 * may also be a text, such as an id, becomes one if it reads the same: "12", but not "007" or "12.50".
 */
export async function restoreNumbers<Envelope>(action: string, reply: Envelope): Promise<Envelope> {
  const shapes = await loading
  function restore(value: any, shape: number): unknown {
    if (Array.isArray(value)) return value.map(item => restore(item, shape))
    if (shape <= 0) return isNumeric(value) && (shape === 0 || String(Number(value)) === value) ? Number(value) : value
    if (typeof value !== 'object' || !value) return value
    for (const [field, inner] of Object.entries(shapes[shape]!))
      for (const name of field === '*' ? Object.keys(value) : [field])
        if (name in value) value[name] = restore(value[name], inner)
    return value
  }
  const shape = shapes[0]?.[action]
  return shape ? (restore(reply, shape) as Envelope) : reply
}
