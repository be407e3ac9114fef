/* Values from outside, whose types nothing guarantees. */

/** A string or a number from outside as a text. Empty for anything else. */
export const asText = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')

export type Fields = Record<string, unknown>
export const asFields = (value: unknown): Fields => (value && typeof value === 'object' ? (value as Fields) : {})
export const asNumber = (value: unknown) => Number(asText(value)) || 0
export const asList = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])
export const asTexts = (value: unknown) => asList(value).map(asText)

/** The record in a JSON text; undefined for anything else. The host stores quotes as "&quot;". */
export function parseRecord(json: unknown): Fields | undefined {
  if (typeof json !== 'string' || !json) return undefined
  for (const text of [json, json.replaceAll('&quot;', '"')]) {
    try {
      const parsed: unknown = JSON.parse(text)
      return parsed && typeof parsed === 'object' ? (parsed as Fields) : undefined
    } catch {
      continue
    }
  }
  return undefined
}
