import { computed, reactive, ref, shallowRef } from 'vue'
import type { Region } from '@/areas/order/address/api'
import { request, Unanswered } from '@/config/request'
import { isRepeatedTap } from '@/kit/doubleTap'

/** The choice at one level. Until one is made, `id` is empty and `name` is the prompt. */
export interface RegionChoice {
  id: number | ''
  name: string
}
export const regionPrompts = ['选择省份', '选择城市', '选择区域']
const prompt = (name: string): RegionChoice => ({ id: '', name })

export type RegionTree = ReturnType<typeof useRegionTree>

interface RegionTreeOptions {
  /** Picking a row opens the next level. */
  onward?: boolean
  /** False: a level that opens doesn't select its first row. */
  selectsFirst?: boolean
  base?: 'second'
}

/** Province, city and district, each loaded for the choice above it. A new choice clears the levels below it. */
export function useRegionTree({ onward = false, selectsFirst = true, base }: RegionTreeOptions = {}) {
  const chosen = shallowRef<RegionChoice[]>(regionPrompts.map(prompt))
  const level = ref(0)
  const lists = ref<(Region[] | 'loading' | 'failed')[]>(['loading', 'loading', 'loading'])
  const latestRequests = [0, 0, 0]

  function choose(at: number, { id, name }: RegionChoice) {
    chosen.value = [...chosen.value.slice(0, at), { id, name }, ...regionPrompts.slice(at + 1).map(prompt)]
    for (let below = at + 1; below < 3; below++) latestRequests[below]!++ // pending replies belong to the old choice
  }

  async function load(at: number) {
    const requestId = ++latestRequests[at]!
    lists.value[at] = 'loading'
    try {
      const { code, data } = await request(
        'cart/getAreaDatas',
        { pid: chosen.value[at - 1]?.id ?? '', level: (at + 1) as 1 | 2 | 3 },
        { isReturn: 1, base },
      )
      if (requestId !== latestRequests[at]) return
      lists.value[at] = code === 200 ? data : 'failed'
      const first = selectsFirst && code === 200 && data[0]
      const now = chosen.value[at]!.id
      // Don't select the first row over an existing province, or at a level that the user has moved on from.
      if (!first || level.value > at || (at === 0 && now)) return
      if (first.id !== now || !onward) choose(at, first)
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      if (requestId === latestRequests[at]) lists.value[at] = 'failed'
    }
  }

  /** Opens a level, provided that the one above has a choice. The provinces are loaded only once. */
  function open(at: number) {
    if (at > 0 && !chosen.value[at - 1]!.id) return
    level.value = at
    if (at > 0 || lists.value[0] === 'failed') void load(at)
  }

  void load(0)
  return reactive({
    chosen,
    /** 0 province, 1 city, 2 district. */
    level,
    rows: computed(() => lists.value[level.value]!),
    complete: computed(() => chosen.value.every(({ id }) => id)),
    open,
    pick(row: RegionChoice) {
      if (onward && isRepeatedTap()) return // the rows have just opened under the finger
      choose(level.value, row)
      if (onward && level.value < 2) open(level.value + 1)
    },
  })
}
