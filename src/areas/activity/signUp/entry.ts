import type { SinglePicture } from '@/common/pictures/single'
import type { RegionChoice } from '@/common/regions'
import type { Id } from '@/config/request'
import type { ApplyAnswer, EarlierData } from './api'
import type { FormField } from './fields'

/** A field with what has been entered. A region or a photo uses its own member in place of `value`. */
export interface Entry {
  readonly field: FormField
  value: Id
  /** `levels` presets the picker; a stored seat brings only the text. */
  region?: { ids: Id[]; text: string; levels?: RegionChoice[] }
  readonly photo?: SinglePicture
  /** Left out while it is empty. */
  filledBy?: 'user' | 'lookUp'
  /** Typed since it was last looked up. */
  isNew?: boolean
}

/** The host stores an unanswered choice as null, the empty text, 0 or "0". */
const isId = (id: Id | null | undefined): id is Id => !!id && id !== '0'

export function regionIdsIn({ province_id, city_id, district_id }: EarlierData) {
  const ids = [province_id, city_id, district_id]
  return ids.every(isId) ? ids : undefined
}

export const findOption = ({ options }: FormField, value: unknown) =>
  options!().find(option => String(option.value) === String(value))

/** The entered value as it is sent. Radio buttons stand at their first choice unless the value is one of the others. */
export function answerOf({ field, value, region, photo }: Entry): ApplyAnswer['value'] {
  if (field.control === 'region') return region?.ids ?? []
  if (field.control === 'radio') return (findOption(field, value) ?? field.options!()[0])?.value ?? value
  if (field.control === 'select') return isId(value) ? value : ''
  return photo ? photo.url : value
}

export function setValue(entry: Entry, value: Id | null | undefined) {
  const { field, photo } = entry
  if (photo) photo.reset(String(value ?? ''))
  else entry.value = field.options ? (value ?? '') : String(value ?? '')
}

/** `separator` joins the three names. */
export function setRegion(entry: Entry, levels: RegionChoice[], separator: string, filledBy: Entry['filledBy']) {
  const text = levels.map(({ name }) => name).join(separator)
  Object.assign(entry, { region: { ids: levels.map(({ id }) => id), text, levels }, filledBy })
}
