import { computed, reactive, ref, shallowRef } from 'vue'
import { meansSame } from '@/common/data/edits'
import { isWrongNumber } from '@/common/money'
import type { Id } from '@/config/request'
import type { Fees, FreightEntry, FreightRegions } from './api'

export interface Province {
  id: Id
  name: string
}

export const reasons = ['受台风等自然灾害影响', '合作快递不配送该区域', '其他'] as const

export const fees: { name: keyof Fees; head: string; inputmode: 'numeric' | 'decimal' }[] = [
  { name: 'ftr_start_piece', head: '件内', inputmode: 'numeric' },
  { name: 'ftr_freight', head: '运费', inputmode: 'decimal' },
  { name: 'ftr_add_n', head: '增加件', inputmode: 'numeric' },
  { name: 'ftr_add_n_price', head: '续费', inputmode: 'decimal' },
]
export const hasEmptyFee = (entry: FreightEntry) => fees.some(({ name }) => (entry[name] ?? '') === '')
/** What is wrong with a typed fee, if anything. */
export function problemIn(entries: FreightEntry[]) {
  for (const entry of entries) {
    const wrong = fees.find(({ name }) => isWrongNumber(entry[name] ?? ''))
    if (wrong) return `请填写正确的${entry.ftr_province_name}${wrong.head}`
  }
  return undefined
}

export type FreightDraft = ReturnType<typeof createFreightDraft>

interface Entries {
  paid: FreightEntry[]
  refused: FreightEntry[]
}

const isFor = (id: Id) => (entry: FreightEntry) => String(entry.ftr_province_id) === String(id)

/** A province that is listed in both groups counts as refused. */
function entriesIn(regions: FreightRegions | null): Entries {
  const groups = regions && !Array.isArray(regions) ? structuredClone(regions) : {}
  const refused = groups[3] ?? []
  return { refused, paid: (groups[2] ?? []).filter(entry => !refused.some(isFor(entry.ftr_province_id))) }
}

/** What a template says of each province that isn't free, to compare it with another version. */
const termsOf = ({ paid, refused }: Entries): Record<string, string> =>
  Object.fromEntries([
    ...paid.map(entry => [entry.ftr_province_id, fees.map(({ name }) => entry[name]).join()]),
    ...refused.map(entry => [entry.ftr_province_id, `refused: ${entry.ftr_no_distribution}`]),
  ])

/**
 * A freight template while it is edited. A province is paid or refused if that list has its entry, and else free.
 * The lists keep the order in which entries were made, and an entry keeps every field that the host gave it.
 */
export function createFreightDraft() {
  const ft_title = ref('')
  const provinces = shallowRef<Province[]>([])
  const paid = ref<FreightEntry[]>([])
  const refused = ref<FreightEntry[]>([])

  const without = (entries: FreightEntry[], id: Id) => entries.filter(entry => !isFor(id)(entry))
  const isRefused = ({ id }: Province) => refused.value.some(isFor(id))
  const isFree = (province: Province) => !isRefused(province) && !paid.value.some(isFor(province.id))
  const freeCount = computed(() => provinces.value.filter(isFree).length)
  const isAllFree = computed(() => freeCount.value === provinces.value.length)

  const newEntry = ({ id, name }: Province): FreightEntry => ({
    ft_title: ft_title.value,
    ftr_region_status: '2',
    ftr_province_id: id,
    ftr_province_name: name,
    ftr_start_piece: '',
    ftr_freight: '',
    ftr_add_n: '',
    ftr_add_n_price: '',
    ftr_no_distribution: '',
  })

  /** The template as it was read last, and as the last save has sent it: they tell what was edited. */
  let lastRead = { title: '', terms: termsOf({ paid: [], refused: [] }) }
  let lastSent: typeof lastRead | undefined

  function load(all: Province[], title: string, regions: FreightRegions | null) {
    const entries = entriesIn(regions)
    provinces.value = all
    ft_title.value = title
    paid.value = entries.paid
    refused.value = entries.refused
    lastRead = { title, terms: termsOf(entries) }
  }

  /** Before a save: takes over what somebody else has changed at the host, and keeps what was edited here. */
  function catchUp(title: string, regions: FreightRegions | null) {
    const current = entriesIn(regions)
    const now = { title, terms: termsOf(current) }
    // A save without an answer has arrived if the host holds what it sent: only what was changed since is an edit.
    const before = lastSent && meansSame(lastSent, now) ? lastSent : lastRead
    const mine = termsOf({ paid: paid.value, refused: refused.value })
    const isEdited = ({ ftr_province_id: id }: FreightEntry) => before.terms[id] !== mine[id]
    const merge = (edited: FreightEntry[], others: FreightEntry[]) => [
      ...edited.flatMap(entry => (isEdited(entry) ? entry : (others.find(isFor(entry.ftr_province_id)) ?? []))),
      ...others.filter(entry => !isEdited(entry) && !edited.some(isFor(entry.ftr_province_id))),
    ]
    paid.value = merge(paid.value, current.paid)
    refused.value = merge(refused.value, current.refused)
    if (ft_title.value === before.title) ft_title.value = title
    lastRead = now
    lastSent = { title: ft_title.value, terms: termsOf({ paid: paid.value, refused: refused.value }) }
  }

  function makeFree({ id }: Province) {
    paid.value = without(paid.value, id)
    refused.value = without(refused.value, id)
  }
  function toggleFree(province: Province) {
    if (isFree(province)) paid.value.push(newEntry(province))
    else makeFree(province)
  }
  function toggleAll() {
    paid.value = isAllFree.value ? provinces.value.map(newEntry) : []
    refused.value = []
  }

  /** Moves an entry, with its fees, to the refused provinces. */
  function refuse(entry: FreightEntry, reason = '') {
    paid.value = without(paid.value, entry.ftr_province_id)
    refused.value.push({ ...entry, ftr_no_distribution: reason })
    for (const one of refused.value) one.ftr_region_status = 3
  }
  function toggleRefused(province: Province) {
    if (isRefused(province)) makeFree(province)
    else refuse(newEntry(province), reasons[0])
  }

  const inProvinceOrder = (entries: FreightEntry[]) =>
    provinces.value.flatMap(({ id }) => entries.find(isFor(id)) ?? [])

  const changes = { load, catchUp, toggleFree, toggleAll, toggleRefused, refuse }
  return reactive({
    ft_title,
    provinces,
    paid,
    refused,
    freeCount,
    isAllFree,
    isFree,
    isRefused,
    inProvinceOrder,
    ...changes,
  })
}
