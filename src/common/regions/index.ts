import { computed, reactive, ref, shallowRef } from 'vue'
import { isRepeatedTap } from '@/kit/doubleTap'
import { useRegionLists } from './cascade'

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

/** One level after the other: province, city and district. A new choice clears the levels below it. */
export function useRegionTree({ onward = false, selectsFirst = true, base }: RegionTreeOptions = {}) {
  const lists = useRegionLists({ base })
  const chosen = shallowRef<RegionChoice[]>(regionPrompts.map(prompt))
  const level = ref(0)
  const parents = (at: number) => chosen.value.slice(0, at).map(({ id, name }) => ({ id: Number(id), name }))

  const choose = (at: number, { id, name }: RegionChoice) =>
    void (chosen.value = [...chosen.value.slice(0, at), { id, name }, ...regionPrompts.slice(at + 1).map(prompt)])

  /** Opens a level, provided that the one above has a choice. Below the provinces this selects its first row. */
  async function open(at: number) {
    if (at > 0 && !chosen.value[at - 1]!.id) return
    level.value = at
    const path = parents(at)
    await lists.load(path)
    const rows = lists.under(path)
    const first = selectsFirst && Array.isArray(rows) && rows[0]
    const now = chosen.value[at]!.id
    const isLate = level.value > at || path.at(-1)?.id !== parents(at).at(-1)?.id
    if (!first || isLate || (at === 0 && now)) return
    if (first.id !== now || !onward) choose(at, first)
  }

  void open(0)
  return reactive({
    chosen,
    /** 0 province, 1 city, 2 district. */
    level,
    rows: computed(() => lists.under(parents(level.value)) ?? 'loading'),
    complete: computed(() => chosen.value.every(({ id }) => id)),
    open,
    pick(row: RegionChoice) {
      const leadsOn = onward && level.value < 2
      // The rows have just opened under the finger, unless it is 北京市 again, below the province of that name.
      if (leadsOn && isRepeatedTap() && row.name !== chosen.value[level.value - 1]?.name) return
      choose(level.value, row)
      if (leadsOn) void open(level.value + 1)
    },
  })
}
