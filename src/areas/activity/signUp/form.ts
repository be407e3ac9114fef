import { shallowReactive, watch } from 'vue'
import { getAreaDatas } from '@/common/app'
import { useSinglePicture, type SinglePicture } from '@/common/pictures/single'
import type { RegionChoice } from '@/common/regions'
import { request, type Id } from '@/config/request'
import { toast } from '@/kit/dialogs'
import type { ApplyAnswer, EarlierData } from './api'
import type { FormField } from './fields'

/** A field with what has been entered. A region or a photo uses its own member in place of `value`. */
export interface Entry {
  readonly field: FormField
  value: Id
  /** `levels` presets the picker; a stored seat brings only the text. */
  region?: { ids: Id[]; text: string; levels?: RegionChoice[] }
  readonly photo?: SinglePicture
  /** The form's counter at the last change, which tells whether a look-up started before it. */
  changedAt: number
}

export interface FormOptions {
  /** Joins a region's three names. */
  regionSeparator: string
  /** The kind of earlier sign-ups that the form fills itself from; left out: it doesn't. */
  lookUpType?: 0 | 2
}

export type Form = ReturnType<typeof createForm>

/** The host stores an unanswered choice as null, the empty text, 0 or "0". */
const isId = (id: Id | null | undefined): id is Id => !!id && id !== '0'

/** The entered value as it is sent. Radio buttons stand at their first choice unless the value is one of the others. */
export function answerOf({ field, value, region, photo }: Entry): ApplyAnswer['value'] {
  if (field.control === 'region') return region?.ids ?? []
  if (field.control === 'radio') return (findOption(field, value) ?? field.options!()[0])?.value ?? value
  if (field.control === 'select') return isId(value) ? value : ''
  return photo ? photo.url : value
}

export const findOption = ({ options }: FormField, value: unknown) =>
  options!().find(option => String(option.value) === String(value))

function problemOf(entry: Entry) {
  const text = String(answerOf(entry))
  return text ? entry.field.checkFormat?.(text) : entry.field.missing
}

function regionIdsIn({ province_id, city_id, district_id }: EarlierData) {
  const ids = [province_id, city_id, district_id]
  return ids.every(isId) ? ids : undefined
}

/** Undefined unless all three names are found. */
async function findLevels(ids: Id[]) {
  const levels: RegionChoice[] = []
  for (const [index, id] of ids.entries()) {
    const name = await getAreaDatas(ids[index - 1] ?? '', id, (index + 1) as 1 | 2 | 3)
    if (!name) return undefined
    levels.push({ id: Number(id), name })
  }
  return levels
}

function setValue(entry: Entry, value: Id | null | undefined) {
  if (entry.photo) entry.photo.reset(String(value ?? ''))
  else entry.value = value ?? ''
}

/** The entries of a sign-up form, their checks and the filling from earlier data. `stored` holds the first values. */
export function createForm(fields: FormField[], { regionSeparator, lookUpType }: FormOptions, stored?: EarlierData) {
  let counter = 0

  const entries = fields.map(field => {
    const photo = field.control === 'photo' ? useSinglePicture({ blocks: true }) : undefined
    const entry = shallowReactive<Entry>({ field, value: '', photo, changedAt: 0 })
    const ids = stored && regionIdsIn(stored)
    if (field.control !== 'region') setValue(entry, stored?.[field.key])
    else if (ids) entry.region = { ids, text: String(stored.area_name ?? '') }
    if (photo)
      watch(
        () => photo.tile,
        () => (entry.changedAt = ++counter),
        { flush: 'sync' },
      )
    return entry
  })

  function enter(entry: Entry, value: Id) {
    Object.assign(entry, { value, changedAt: ++counter })
  }
  function chooseRegion(entry: Entry, levels: RegionChoice[], changedAt = ++counter) {
    const text = levels.map(({ name }) => name).join(regionSeparator)
    Object.assign(entry, { region: { ids: levels.map(({ id }) => id), text, levels }, changedAt })
  }

  /** Fills the form from an earlier sign-up. What the user or a later look-up has changed meanwhile stays. */
  async function lookUp({ field, value }: Entry) {
    if (lookUpType === undefined || !field.looksUp || value === '') return
    const askedAt = ++counter
    const fields = { keyword: String(value), type: lookUpType }
    const { code, data } = await request('activity/signSearch', fields, { isReturn: 1 })
    if (code !== 200 || !data) return
    const unchanged = () => entries.filter(entry => entry.changedAt < askedAt)

    for (const entry of unchanged()) {
      const { key, control } = entry.field
      if (!Object.hasOwn(data, key) || control === 'region' || entry.photo?.tile?.state === 'uploading') continue
      if (control === 'select' && !findOption(entry.field, data[key] ?? '')) continue
      setValue(entry, data[key])
      entry.changedAt = askedAt
    }

    const isRegion = (entry: Entry) => entry.field.control === 'region'
    const ids = entries.some(isRegion) && regionIdsIn(data)
    const levels = ids && (await findLevels(ids))
    if (levels) for (const entry of unchanged().filter(isRegion)) chooseRegion(entry, levels, askedAt)
  }

  /** Waits for uploads and checks all fields, the hidden ones too. Undefined: the user has been told what is wrong. */
  async function collect(): Promise<ApplyAnswer[] | undefined> {
    for (const { photo } of entries) if (photo && !(await photo.finish())) return undefined
    const problem = entries.map(problemOf).find(Boolean)
    if (problem) return void toast(problem)
    return entries.map(entry => ({ type: entry.field.key, value: answerOf(entry) }))
  }

  return { entries, enter, chooseRegion, lookUp, collect }
}

/** The attendee's name, for the result page. */
export const nameIn = (answers: ApplyAnswer[]) => String(answers.find(({ type }) => type === 'name')?.value ?? '')
