/** A member named in the text: from the "@" at `start` to just past the space after the name. */
export interface Mention {
  username: string
  start: number
  end: number
}

export interface MentionText {
  text: string
  cursor: number
  mentions: Mention[]
}

/** The stretch from `start` to `end` of the old text became `inserted`. */
interface Edit {
  start: number
  end: number
  inserted: string
}

/** An edit ends at the cursor: that tells which of several equal characters was typed or deleted. */
function findEdit(old: string, text: string, cursor: number): Edit {
  let tail = 0
  while (tail < text.length - cursor && tail < old.length && old.at(-1 - tail) === text.at(-1 - tail)) tail++
  let start = 0
  while (start < Math.min(old.length, text.length) - tail && old[start] === text[start]) start++
  return { start, end: old.length - tail, inserted: text.slice(start, text.length - tail) }
}

/** Deleting any part of a mention deletes all of it; typing inside one leaves plain text. The others move along. */
function applyEdit({ text, mentions }: MentionText, edit: Edit): MentionText {
  const touched = mentions.filter(mention => edit.start < mention.end && edit.end > mention.start)
  const cut = edit.end > edit.start ? touched : []
  const start = Math.min(edit.start, ...cut.map(mention => mention.start))
  const end = Math.max(edit.end, ...cut.map(mention => mention.end))
  const moved = edit.inserted.length - (end - start)
  return {
    text: text.slice(0, start) + edit.inserted + text.slice(end),
    cursor: start + edit.inserted.length,
    mentions: mentions
      .filter(mention => !touched.includes(mention))
      .map(mention =>
        mention.start < end ? mention : { ...mention, start: mention.start + moved, end: mention.end + moved },
      ),
  }
}

/** What an input event makes of the text. */
export const applyInput = (old: MentionText, text: string, cursor: number) =>
  applyEdit(old, findEdit(old.text, text, cursor))

/** Inserts "@name " at the cursor, or at the end if that stands at the start. With `signTyped` it takes the place of the "@" that stands before the cursor. */
export function insertMention(old: MentionText, username: string, name: string, signTyped: boolean): MentionText {
  const end = old.cursor || old.text.length
  const start = signTyped && old.text[end - 1] === '@' ? end - 1 : end
  const inserted = `@${name} `
  const next = applyEdit(old, { start, end, inserted })
  const mention = { username, start: next.cursor - inserted.length, end: next.cursor }
  return { ...next, mentions: [...next.mentions, mention] }
}
