import type { RegionChoice } from '@/common/regions'
import { request, type Id } from '@/config/request'
import type { EarlierData } from './api'
import { findOption, regionIdsIn, setRegion, setValue, type Entry } from './entry'
import type { FormKind } from './kinds'

/** A region's name, looked up among its parent's children; empty if not found. */
async function getAreaDatas(pid: Id, id: Id, level: 1 | 2 | 3) {
  const { data } = await request('cart/getAreaDatas', { pid, level }, { isReturn: 1 })
  return data?.find(region => region.id === id)?.name ?? ''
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

/** Fills a form from an earlier sign-up of the same person. What the user has entered stays. */
export function createLookUp(entries: Entry[], { regionSeparator, lookUpType }: FormKind) {
  const nameEntry = entries.find(({ field }) => field.key === 'name')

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
    if (levels && current === lookedUp && entry.filledBy !== 'user') setRegion(entry, levels, regionSeparator, 'lookUp')
  }

  /** For an entry that the user has left. */
  async function lookUp(entry: Entry) {
    const earlier = await findEarlier(entry)
    if (!earlier) return
    emptyLookedUp()
    for (const target of entries) fillValue(target, earlier)
    const region = entries.find(({ field }) => field.control === 'region')
    if (region) await fillRegion(region, earlier)
  }

  return { lookUp, emptyLookedUp }
}
