import type { Keyed, Named } from './api'

/** An entry of a filter. Its key is a text, as in a page's address; the empty key stands for no restriction. */
export interface Choice {
  key: string
  text: string
}

export const toChoices = (rows: readonly (Named | Keyed)[] | null | undefined): Choice[] =>
  (rows ?? []).map(row =>
    'key' in row ? { key: String(row.key), text: row.value } : { key: String(row.id), text: row.name },
  )

export const withAll = (rows: Parameters<typeof toChoices>[0], text = '全部'): Choice[] => [
  { key: '', text },
  ...toChoices(rows),
]

export const isOffered = (choices: Choice[], key: string) => choices.some(choice => choice.key === key)

/** The same entries for a `<ChoiceField>`. */
export const toOptions = (choices: Choice[]) => choices.map(({ key, text }) => ({ value: key, text }))

/** The chips of "时间排序". Their keys are the `order` that is sent. */
export const timeOrders = (field: string, standard: string): Choice[] => [
  { key: standard, text: '默认' },
  { key: `${field},desc`, text: '降序' },
  { key: `${field},asc`, text: '升序' },
]
