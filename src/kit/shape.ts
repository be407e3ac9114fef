/** Tests a value that the compiler can't vouch for, such as one that an older version of the app stored. */
export type Shape = (value: unknown) => boolean

export const isText: Shape = value => typeof value === 'string'
export const isNumber: Shape = value => typeof value === 'number'
/** The host sends ids, counts and amounts either way. */
export const isTextOrNumber: Shape = value => isText(value) || isNumber(value)

export const oneOf =
  (...allowed: unknown[]): Shape =>
  value =>
    allowed.includes(value)

/** Also accepts a value that is missing or null. */
export const optional =
  (shape: Shape): Shape =>
  value =>
    value === undefined || value === null || shape(value)

export const listOf =
  (shape: Shape): Shape =>
  value =>
    Array.isArray(value) && value.every(item => shape(item))

/** Name the fields that the reader relies on; others may be there too. */
export const recordWith =
  (fields: Record<string, Shape> = {}): Shape =>
  value =>
    typeof value === 'object' &&
    value !== null &&
    !Array.isArray(value) &&
    Object.entries(fields).every(([name, shape]) => shape(Reflect.get(value, name)))
