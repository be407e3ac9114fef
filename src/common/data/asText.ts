/** A string or a number from outside as a text. Empty for anything else. */
export const asText = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')
