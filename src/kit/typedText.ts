import { toast } from './dialogs'

type Field = HTMLInputElement | HTMLTextAreaElement

/** Full-width characters become plain. Blanks go, and the invisible marks around a number copied from the contacts. */
const plain = (text: string) => text.normalize('NFKC').replace(/[\s\p{Cf}]/gu, '')

/** "+86 138-0000-0001" → "13800000001" */
export const readPhone = (text: string) =>
  plain(text)
    .replace(/\D/g, '')
    .replace(/^(00)?86(?=1\d{10})/, '')

/** "￥1,280.50元" → "1280.50". What isn't a number stays as it is, for the form to refuse. */
function readNumber(text: string) {
  const number = plain(text)
    .replace(/^¥|元$/g, '')
    .replace('。', '.')
    .replace(/^\./, '0.')
  return /^\d+(,\d{3})+(\.\d*)?$/.test(number) ? number.replaceAll(',', '') : number
}

/** "1,5" → "1.5": on many keyboards the comma is the only decimal sign. While it is typed, it may become "1,500". */
const readDecimalComma = (text: string) => text.replace(/^(\d+),(\d\d?)$/, '$1.$2')

/** A mobile number, or an e-mail address or any other text. */
function readAccount(text: string) {
  const phone = readPhone(text)
  return /^1\d{10}$/.test(phone) && /^[+\d()-]+$/.test(plain(text)) ? phone : text
}

/**
 * How a field's text is read, by what its attributes say that it holds. The first match counts. `inputmode="tel"` is
 * for a mobile number, which needs no `maxlength`; where any number will do, `type="tel"` leaves it as typed.
 * `spellcheck="false"` is for another number, such as that of a parcel.
 */
const readings: [selector: string, read: (text: string) => string][] = [
  ['[type=password]:not([spellcheck=false])', text => text],
  ['[autocomplete=one-time-code]', text => plain(text).replaceAll('-', '')],
  ['[inputmode=tel]', readPhone],
  ['[inputmode=decimal], [inputmode=numeric]', readNumber],
  ['[inputmode=email]', text => plain(readAccount(text))],
  ['[type=search]', readAccount],
  ['[spellcheck=false]', plain],
]

const halfEmoji = /[\uD800-\uDBFF]$/

/** Eleven digits, or thirteen while "86" is being typed before them. */
const phoneLength = (text: string) => (text.startsWith('86') ? 13 : 11)

/**
 * Cleans what people type and paste before any field's own listeners see it, and only then counts its length.
 */
export function readTypedText(signal: AbortSignal) {
  const listening = { capture: true, signal }
  /** The `maxlength` of fields that are taking a longer text, which the browser would cut before it is read. */
  const lifted = new WeakMap<Field, number>()
  const isField = (target: EventTarget | null): target is Field =>
    target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement

  addEventListener(
    'beforeinput',
    ({ target, data, isComposing }) => {
      if (!isField(target) || isComposing || (data ?? '').length < 2 || target.maxLength < 0) return
      lifted.set(target, target.maxLength)
      target.removeAttribute('maxlength')
    },
    listening,
  )
  addEventListener(
    'input',
    event => {
      const field = event.target
      const { inputType = '', isComposing, data } = event as InputEvent
      // What is left after a deletion is about to be typed on: ".5" of "0.5" may become "1.5".
      if (!isField(field) || isComposing || inputType.startsWith('delete')) return
      const read = readings.find(([selector]) => field.matches(selector))?.[1] ?? (text => text)
      const typed = field.value
      let text = read(typed)
      let caret = read(typed.slice(0, field.selectionEnd ?? typed.length)).length

      const maxLength = lifted.get(field)
      if (maxLength !== undefined) field.maxLength = maxLength
      lifted.delete(field)
      const limit = read === readPhone ? phoneLength(text) : (maxLength ?? Infinity)
      if (text.length > limit) {
        const kept = text.slice(0, Math.max(0, caret - (text.length - limit))).replace(halfEmoji, '')
        text = kept + text.slice(caret)
        caret = kept.length
        if (data?.length !== 1) toast(`最多${limit}个字符，多出的没有填入`)
      }

      if (text === typed) return
      field.value = text
      if (field === document.activeElement) field.setSelectionRange(caret, caret)
    },
    listening,
  )

  /** Before a tap or the Enter key does something with the amount. */
  function endTyping(field: EventTarget | null) {
    if (!isField(field) || !field.matches('[inputmode=decimal]')) return
    const text = readDecimalComma(field.value)
    if (text === field.value) return
    field.value = text
    field.dispatchEvent(new Event('input', { bubbles: true }))
  }
  addEventListener('pointerdown', () => endTyping(document.activeElement), listening)
  addEventListener('change', ({ target }) => endTyping(target), listening)
}
