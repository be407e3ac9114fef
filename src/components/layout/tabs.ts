/** What each tab stands for, by its title: `{ 全部: '', 审核中: 0 }`. Where only the index counts, the titles alone. */
export type Tabs<Value> = Readonly<Record<string, Value>> | readonly string[]

export const titlesAndValues = <Value>(tabs: Tabs<Value>): [title: string, value: Value][] =>
  Array.isArray(tabs) ? tabs.map((title, at) => [title, at as Value]) : Object.entries(tabs as Record<string, Value>)
