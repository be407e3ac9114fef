/** One text of a row in `<NamedTextRows>`. */
export interface TextField<Name extends string> {
  name: Name
  placeholder?: string
  label?: string
  unit?: string
  multiline?: boolean
  inputmode?: 'decimal'
}

export const blankRow = <Name extends string>(fields: TextField<Name>[]) =>
  Object.fromEntries(fields.map(({ name }) => [name, ''])) as Record<Name, string>

export const hasEmptyText = <Name extends string>(row: Record<NoInfer<Name>, string>, fields: TextField<Name>[]) =>
  fields.some(({ name }) => row[name] === '')
