/** True if one of the texts contains the keyword as plain text, whatever its case. Every text contains an empty keyword. */
export const matches = (keyword: string, ...texts: (string | undefined)[]) =>
  texts.some(text => (text ?? '').toUpperCase().includes(keyword.toUpperCase()))
