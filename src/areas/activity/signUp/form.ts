import { computed, reactive, shallowReactive, watch } from 'vue'
import { useKeptForm } from '@/common/data/keptForm'
import { useSinglePicture } from '@/common/pictures/single'
import type { RegionChoice } from '@/common/regions'
import type { Id } from '@/config/request'
import { toast } from '@/kit/dialogs'
import type { ApplyAnswer, EarlierData } from './api'
import { createLookUp } from './earlier'
import { answerOf, regionIdsIn, setRegion, setValue, type Entry } from './entry'
import type { FormField } from './fields'
import type { FormKind } from './kinds'

export type Form = ReturnType<typeof useSignUpForm>

function createEntry(field: FormField, stored?: EarlierData) {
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
}

/** Phones end the app behind the camera that takes the photo. An ID number isn't stored. */
function keepEntries(entries: Entry[]) {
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
}

function problemOf(entry: Entry) {
  const text = String(answerOf(entry))
  return text ? entry.field.checkFormat?.(text) : entry.field.missing
}

/** The entries of a sign-up form and their checks. `stored` holds the first values. */
export function useSignUpForm(fields: FormField[], kind: FormKind, stored?: EarlierData) {
  const entries = fields.map(field => createEntry(field, stored))
  keepEntries(entries)
  const { lookUp, emptyLookedUp } = createLookUp(entries, kind)

  function enter(entry: Entry, value: Id) {
    Object.assign(entry, { value, filledBy: value === '' ? undefined : 'user', isNew: true })
    if (entry.field.key === 'name') emptyLookedUp()
  }
  const chooseRegion = (entry: Entry, levels: RegionChoice[]) => setRegion(entry, levels, kind.regionSeparator, 'user')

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
