import { computed, reactive, shallowReactive, watch } from 'vue'
import { useKeptForm } from '@/common/data/keptForm'
import { useSinglePicture, type SinglePicture } from '@/common/pictures/single'
import type { RegionChoice } from '@/common/regions'
import { request, type Id } from '@/config/request'
import { toast } from '@/kit/dialogs'
import type { ApplyAnswer, EarlierData } from './api'
import type { FormField } from './fields'
import { getAreaDatas } from './regionName'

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
  const { field, photo } = entry
  if (photo) photo.reset(String(value ?? ''))
  else entry.value = field.options ? (value ?? '') : String(value ?? '')
}

/** The entries of a sign-up form, their checks and the filling from earlier data. `stored` holds the first values. */
export function createForm(fields: FormField[], { regionSeparator, lookUpType }: FormOptions, stored?: EarlierData) {
  const entries = fields.map(field => {
    const photo = field.control === 'photo' ? useSinglePicture({ blocks: true }) : undefined
    const entry = shallowReactive<Entry>({ field, value: '', photo })
    const ids = stored && regionIdsIn(stored)
    if (field.control !== 'region') setValue(entry, stored?.[field.key])
    else if (ids) entry.region = { ids, text: String(stored.area_name ?? '') }
    if (photo)
      watch(
        () => photo.stored,
        ({ length }) => (entry.filledBy = length ? 'user' : undefined),
        { flush: 'sync' },
      )
    return entry
  })

  // Phones end the app behind the camera that takes the photo. An ID number isn't stored.
  const kept = entries
    .filter(({ field, photo }) => !photo && field.control !== 'idNumber')
    .map(entry => [
      entry.field.key,
      computed({
        get: () => ({ value: entry.value, region: entry.region, filledBy: entry.filledBy }),
        set: entered => void Object.assign(entry, entered),
      }),
    ])
  useKeptForm(reactive(Object.fromEntries(kept)))

  const nameEntry = entries.find(({ field }) => field.key === 'name')

  function enter(entry: Entry, value: Id) {
    Object.assign(entry, { value, filledBy: value === '' ? undefined : 'user', isNew: true })
    if (entry === nameEntry) emptyLookedUp()
  }
  function chooseRegion(entry: Entry, levels: RegionChoice[], filledBy: Entry['filledBy'] = 'user') {
    const text = levels.map(({ name }) => name).join(regionSeparator)
    Object.assign(entry, { region: { ids: levels.map(({ id }) => id), text, levels }, filledBy })
  }

  /** Replaced whenever what was looked up is emptied: a region that is still being read then comes too late. */
  let lookedUp = {}
  /** Under another name, an earlier sign-up's ID number or photo would go out for the wrong person. */
  function emptyLookedUp() {
    lookedUp = {}
    for (const entry of entries.filter(({ filledBy }) => filledBy === 'lookUp')) {
      // A photo of the user's own may be on its way.
      if (entry.photo) entry.photo.stored = []
      else setValue(entry, '')
      Object.assign(entry, { region: undefined, filledBy: undefined })
    }
  }

  /** An earlier sign-up of the person whose name or number was typed into this entry. */
  async function findEarlier(entry: Entry) {
    const { field, value } = entry
    if (lookUpType === undefined || !field.looksUp || !entry.isNew || value === '') return undefined
    const { code, data } = await request(
      'activity/signSearch',
      { keyword: String(value), type: lookUpType },
      { isReturn: 1, isLogin: 2 }, // a guest logs in when he signs up, not while he types
    )
    if (entry.value !== value) return undefined
    entry.isNew = false
    if (code !== 200 || !data) return undefined
    // Found by its name, a person's entry may lack it.
    const { name = entry === nameEntry ? value : '' } = data
    const isSomebodyElse =
      nameEntry?.filledBy === 'user' && String(name ?? '').trim() !== String(nameEntry.value).trim()
    return isSomebodyElse ? undefined : data
  }

  function fillValue(entry: Entry, earlier: EarlierData) {
    const { key, control } = entry.field
    const isOwnPhotoOnItsWay = entry.photo?.tile && entry.photo.tile.state !== 'stored'
    if (entry.filledBy === 'user' || isOwnPhotoOnItsWay || control === 'region' || !Object.hasOwn(earlier, key)) return
    if (control === 'select' && !findOption(entry.field, earlier[key] ?? '')) return
    setValue(entry, earlier[key])
    entry.filledBy = 'lookUp'
  }
  async function fillRegion(entry: Entry, earlier: EarlierData) {
    const current = lookedUp
    const ids = regionIdsIn(earlier)
    const levels = ids && entry.filledBy !== 'user' && (await findLevels(ids))
    if (levels && current === lookedUp && entry.filledBy !== 'user') chooseRegion(entry, levels, 'lookUp')
  }

  /** Fills the form from an earlier sign-up of the same person. What the user has entered stays. */
  async function lookUp(entry: Entry) {
    const earlier = await findEarlier(entry)
    if (!earlier) return
    emptyLookedUp()
    for (const target of entries) fillValue(target, earlier)
    const region = entries.find(({ field }) => field.control === 'region')
    if (region) await fillRegion(region, earlier)
  }

  /** Waits for uploads and checks all fields, the hidden ones too. Undefined: the user has been told what is wrong. */
  async function collect(): Promise<ApplyAnswer[] | undefined> {
    for (const { photo } of entries) await photo?.finish()
    const problem = entries.map(problemOf).find(Boolean)
    if (problem) return void toast(problem)
    return entries.map(entry => ({ type: entry.field.key, value: answerOf(entry) }))
  }

  return { entries, enter, chooseRegion, lookUp, collect }
}

/** The attendee's name, for the result page. */
export const nameIn = (answers: ApplyAnswer[]) => String(answers.find(({ type }) => type === 'name')?.value ?? '')
