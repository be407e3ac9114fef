/*
 * Checks how mentions in the composer's text survive edits, and how listed words are masked. The
 * mention cases start from one text with two mentions, apply a new field content, and compare a
 * marked string that shows mention bounds and cursor together. The mask cases run the same
 * function with entries read as patterns or as literal text.
 */
import { expect, test } from 'vitest'
import { maskBadWords } from '@/areas/chat/composer/badWords'
import { applyInput, insertMention, type MentionText } from '@/areas/chat/composer/mentions'

/** "hi @Ann @Bo ok", with both mentioned. */
function twoMentions() {
  // The cursor at 4 stands just after the typed "@", and true makes the insertion use that "@".
  // The second call passes false and so gets an "@" of its own.
  const first = insertMention({ text: 'hi @ok', cursor: 4, mentions: [] }, 'a', 'Ann', true)
  return insertMention(first, 'b', 'Bo', false)
}
/** The text with its mentions in brackets and the cursor as "|". */
function marked({ text, cursor, mentions }: MentionText) {
  // At one index the order is end, cursor, start, so neighbouring mentions read "][" and a cursor
  // between them would read "]|[".
  const at = (index: number) =>
    (mentions.some(({ end }) => end === index) ? ']' : '') +
    (index === cursor ? '|' : '') +
    (mentions.some(({ start }) => start === index) ? '[' : '')
  // The extra empty entry stands for the position after the last letter, where a cursor or a
  // mention can also end.
  return [...text, ''].map((letter, index) => at(index) + letter).join('')
}

test.each([
  ['typing before them moves both', 'oh, |hi @Ann @Bo ok', 'oh, |hi [@Ann ][@Bo ]ok'],
  ['the same name typed as text moves nothing', '@Bo |hi @Ann @Bo ok', '@Bo |hi [@Ann ][@Bo ]ok'],
  ['typing between them keeps both', 'hi @Ann  |@Bo ok', 'hi [@Ann ] |[@Bo ]ok'],
  ['typing inside one leaves plain text', 'hi @Axx|nn @Bo ok', 'hi @Axx|nn [@Bo ]ok'],
  ['deleting its space deletes it whole', 'hi @Ann|@Bo ok', 'hi |[@Bo ]ok'],
  ['deleting the space before it keeps it', 'hi|@Ann @Bo ok', 'hi|[@Ann ][@Bo ]ok'],
  ['a cut through both takes both', 'hi @A|o ok', 'hi |ok'],
  ['typing over a selection keeps what was typed', 'hX|nn @Bo ok', 'hX|[@Bo ]ok'],
  ['emptying the field ends all', '|', '|'],
])('mentions: %s', (_, typed, expected) => {
  // Nothing before the marker is removed, so its index is also the cursor's index in the text
  // without it.
  expect(marked(applyInput(twoMentions(), typed.replace('|', ''), typed.indexOf('|')))).toBe(expected)
})

test('a mention at a cursor that stands at the start goes to the end', () => {
  expect(marked(insertMention({ text: '你来', cursor: 0, mentions: [] }, 'a', 'Ann', false))).toBe('你来[@Ann ]|')
})

// One star replaces one character. As patterns, "(坏" doesn't compile and "x*" matches nothing at
// length zero, yet "刷单" after them is still masked. As a literal, "加.信" leaves "加微信" alone.
test.each([
  ['pattern', ['赌博'], '赌博和赌博', '**和**'],
  ['pattern', ['加.+信'], '加我微信', '****'],
  ['pattern', ['(坏', 'x*', '刷单'], '(坏 刷单', '(坏 **'],
  ['literal', ['加.信', '(坏'], '加微信 加.信 (坏', '加微信 *** **'],
] as const)('the word list as %s entries %j masks "%s"', (matching, words, text, expected) => {
  expect(maskBadWords(text, [...words], matching)).toBe(expected)
})
