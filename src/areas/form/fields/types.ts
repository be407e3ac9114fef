import type { Component } from 'vue'
import { asText } from '@/common/data/parse'
import type { Answer, SurveyField } from '../api'
import AreaInput from './AreaInput.vue'
import type { Field, FieldSettings, Option } from './field'
import { foldFormat } from './format'
import OptionsInput from './OptionsInput.vue'
import PicturesFace from './PicturesFace.vue'
import PicturesInput from './PicturesInput.vue'
import { areaRules, notEmpty, pictureRules, required, textRules, type Failure, type Rule } from './rules'
import SelectInput from './SelectInput.vue'
import TextareaInput from './TextareaInput.vue'
import TextInput from './TextInput.vue'
import TimeInput from './TimeInput.vue'

/** All that a type of field needs is its entry in `fieldTypes`. */
interface FieldType {
  /** The answer when the form opens. Left out: an empty text. */
  initial?: (options: Option[]) => Answer
  input?: Component
  /** Stands in for the input on a read-only page. Left out: the input does, disabled. */
  face?: Component
  /** Its input draws nothing outside its own box, such as a popup. */
  isContained?: true
  rules?: Rule[]
  logRules?: Rule[]
}

const lastDefault = (options: Option[]) => options.findLast(({ isDefault }) => isDefault)
const time: FieldType = { input: TimeInput, rules: [required] }

const fieldTypes = new Map<string, FieldType>(
  Object.entries({
    text: { input: TextInput, isContained: true, rules: textRules, logRules: [notEmpty] },
    textarea: { input: TextareaInput, isContained: true, rules: textRules, logRules: [notEmpty] },
    radio: { input: OptionsInput, isContained: true, initial: options => lastDefault(options)?.name ?? '' },
    checkbox: {
      input: OptionsInput,
      isContained: true,
      initial: options => options.filter(({ isDefault }) => isDefault).map(({ name }) => name),
    },
    select: { input: SelectInput, initial: options => (lastDefault(options) ?? options[0])?.name ?? '' },
    images: { input: PicturesInput, face: PicturesFace, initial: () => [], rules: pictureRules },
    date: time,
    time,
    datetime: time,
    area: { input: AreaInput, initial: () => ['', '', ''], rules: areaRules },
  } satisfies Record<string, FieldType>),
)
const numeric: FieldType = { input: TextInput, logRules: [notEmpty] }

/** An unknown type has no input and no rules. Only the work log knows "numeric". */
export const typeOf = (name: string, { isLog }: FieldSettings): FieldType =>
  isLog && name === 'numeric' ? numeric : (fieldTypes.get(name) ?? {})

export function inputOf(field: Field, settings: FieldSettings) {
  const { input, face = input } = typeOf(field.type, settings)
  return settings.mode === 'fill' ? input : face
}

/** The first rule that the field's answer breaks. */
export function valid(field: Field, settings: FieldSettings): Failure | undefined {
  const { rules, logRules } = typeOf(field.type, settings)
  return (settings.isLog ? logRules : rules)?.map(rule => rule(field)).find(Boolean) || undefined
}

/** A field with its first value, or with `stored.answer`. One of the wrong shape counts as none. */
export function prepareField({ title, key, type }: SurveyField, stored?: { answer: unknown }): Field {
  const options = (Array.isArray(type?.select) ? type.select : []).map(option => ({
    name: asText(option?.name),
    isDefault: option?.is_default === 1,
  }))
  let value = fieldTypes.get(type?.value)?.initial?.(options) ?? ''
  if (stored && typeof value === 'string') value = asText(stored.answer)
  else if (stored) value = Array.isArray(stored.answer) ? stored.answer.map(asText) : []
  return {
    title: asText(title),
    key: asText(key),
    type: asText(type?.value),
    placeholder: asText(type?.placeholder),
    options,
    format: foldFormat(type?.valid),
    value,
  }
}
