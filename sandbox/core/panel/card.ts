/** A button of a row. With fields it is a little form; a list is a choice. What `run` refuses is shown to the tester. */
export interface Action {
  label: string
  fields: Record<string, string | readonly string[]>
  run(typed: Record<string, string>): unknown
}
export const action = <F extends Action['fields'] = {}>(
  label: string,
  run: (typed: { [K in keyof F]: string }) => unknown,
  fields: F = {} as F,
): Action => ({ label, run: run as Action['run'], fields })

export interface Row {
  id: string | number
  title: string
  text?: string
  /** On the CDN, as "pic/honey-pot.png". */
  picture?: string
  actions?: Action[]
}

/** What an area lets a tester see and do: the merchant who ships, the other player, the clock that runs ahead. */
export interface PanelCard {
  title: string
  rows(): Row[]
}
