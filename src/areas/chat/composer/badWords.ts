import { readCdnFile } from './cdn'

/** With one person the entries of the word list are patterns; in a group they are literal. */
export type Matching = 'pattern' | 'literal'

/** Every match becomes as many stars as its entry is long. An impossible pattern costs only its own entry. */
export function maskBadWords(text: string, badWords: string[], matching: Matching) {
  return badWords.reduce((masked, word) => {
    try {
      const stars = (match: string) => match && '*'.repeat(word.length)
      return masked.replaceAll(matching === 'pattern' ? new RegExp(word, 'g') : word, stars)
    } catch {
      return masked
    }
  }, text)
}

/** Nothing is masked until the list has come. */
export function useBadWords(matching: Matching) {
  let badWords: string[] = []
  void readCdnFile('common/badWords.txt').then(list => (badWords = list.split(/\r?\n/).filter(Boolean)))
  return (text: string) => maskBadWords(text, badWords, matching)
}
