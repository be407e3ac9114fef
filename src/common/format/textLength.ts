/** A text's length, where a Latin character counts 1 and a Chinese one `wide`. */
export function weightedLength(text: string, wide: number) {
  let length = 0
  for (let at = 0; at < text.length; at++) {
    const code = text.charCodeAt(at)
    length += (code > 0 && code < 127) || (code >= 0xff60 && code <= 0xff9f) ? 1 : wide
  }
  return length
}
/** The length used to limit names. */
export const getBytes = (text: string) => weightedLength(text, 3)
