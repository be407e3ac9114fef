/**
 * A button in a row. With `fields` it is a small form, where an array becomes a select. A refusal from `run` is shown
 * to the tester.
 */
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
  /** A CDN path, such as "pic/honey-pot.png". */
  picture?: string
  actions?: Action[]
}

/** An area's card in the panel. It lets a tester act as the other party, such as the merchant, or move a deadline. */
export interface PanelCard {
  title: string
  /** It stands at the top of the panel, unfolded. */
  isFirst?: true
  rows(): Row[]
}
