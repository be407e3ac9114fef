import type { Field, FieldSettings } from './field'

/** The add tile shows while a field holds fewer pictures than this. */
export function pictureLimit({ format }: Field, { isLog }: FieldSettings) {
  const { count, max_count, min_count = 0, require } = format
  if (count !== undefined || max_count !== undefined) return Math.max(count ?? 0, max_count ?? 0)
  // Without a tile, a form that demands pictures could never be sent. The work log never demands any.
  return isLog ? 0 : Math.max(min_count, Number(require))
}
