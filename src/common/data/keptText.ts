import { computed, ref, toValue, type MaybeRefOrGetter } from 'vue'
import { session } from '@/config/session'
import { isText, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface Stored {
    /** What was typed and not sent, by its user and subject. What a guest typed has no user. */
    keptTexts: Record<string, string>
  }
}

const changes = ref(0)
const readTexts = () => storage.get('keptTexts', recordWith()) ?? {}
/** In a browser, two tabs with two users share the storage. */
export const ownKey = (subject: string) =>
  session.ownerId === undefined ? subject : `user ${session.ownerId}: ${subject}`

/** Where `sendOnce` notes that the host may have the text already. */
export const unansweredMark = (subject: string) => `unanswered: ${subject}`

/**
 * What is typed into the field of a comment, a review, an appeal or any other new text. Each subject, such as "moment
 * 12", has a text of its own, which outlasts the field, its page and the app until the field is emptied: do that once
 * it is sent, and leave it out of the form's `input`, since closing the page doesn't lose it. Without a subject, as for
 * a text that the host already has, it lasts as long as the field.
 */
export function keptText(subject: MaybeRefOrGetter<string | undefined>) {
  const passing = ref('')
  return computed({
    get() {
      void changes.value
      const key = toValue(subject)
      if (key === undefined) return passing.value
      const texts = readTexts()
      const text = texts[ownKey(key)] ?? texts[key] // typed before the login
      return isText(text) ? text! : ''
    },
    set(text) {
      const key = toValue(subject)
      if (key === undefined) return void (passing.value = text)
      const { [key]: _, [ownKey(key)]: __, ...others } = readTexts()
      if (!text) delete others[ownKey(unansweredMark(key))] // the next text is another one
      storage.set('keptTexts', text ? { ...others, [ownKey(key)]: text } : others)
      changes.value++
    },
  })
}

/**
 * What was chosen for a kept text, such as the stars of a review. It outlasts the app too, because its default would say
 * or do what the user didn't mean. Set it to `initial` when the text has been sent.
 */
export function keptChoice<T extends string | number>(subject: string, initial: T) {
  const choice = keptText(subject)
  return computed({
    get: () => ((typeof initial === 'number' ? Number(choice.value) : choice.value) as T) || initial,
    set: value => (choice.value = value === initial ? '' : String(value)),
  })
}
