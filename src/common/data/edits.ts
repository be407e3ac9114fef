type Fields = Record<string, unknown>
const isObject = (value: unknown): value is Fields => typeof value === 'object' && value !== null

/** The host and the forms write the same value as a number, as a text or not at all. */
export function meansSame(a: unknown, b: unknown): boolean {
  if (!isObject(a) || !isObject(b)) return String(a ?? '') === String(b ?? '')
  return Object.keys({ ...a, ...b }).every(key => meansSame(a[key], b[key]))
}

/** What tells a combination of specs from the others, in either editor, or the terms of a province. */
function keyOf(row: unknown) {
  const key = isObject(row) ? (row.key ?? row.gav_id ?? row.ftr_province_id) : undefined
  return key === undefined ? undefined : String(key)
}
const areCombinations = (value: unknown): value is unknown[] =>
  Array.isArray(value) && value.length > 0 && value.every(row => keyOf(row) !== undefined)

function mergeCombinations(loaded: unknown[], edited: unknown[], current: unknown[]) {
  const rowIn = (rows: unknown[], row: unknown) => rows.find(other => keyOf(other) === keyOf(row))
  const isUnchanged = meansSame(loaded.map(keyOf), edited.map(keyOf))
  return (isUnchanged ? current : edited).map(row => {
    const versions = [loaded, edited, current].map(rows => rowIn(rows, row))
    return versions.every(Boolean) ? mergeEdits(versions[0], versions[1], versions[2]) : row
  })
}

/**
 * The record as the host has it now, with what was edited since it was loaded. Sending a form as it is would undo the
 * sales and the changes of the meantime.
 */
function mergeEdits<Value>(loaded: Value, edited: Value, current: Value): Value {
  if (meansSame(loaded, edited)) return current
  if (areCombinations(loaded) && areCombinations(edited) && areCombinations(current))
    return mergeCombinations(loaded, edited, current) as Value
  const versions = [loaded, edited, current]
  if (!versions.every(isObject) || versions.some(Array.isArray)) return edited
  const [before, mine, now] = versions as [Fields, Fields, Fields]
  return Object.fromEntries(
    Object.entries(mine).map(([name, value]) => [name, mergeEdits(before[name], value, now[name])]),
  ) as Value
}

/** The part of a record with this name, or the combination with this key. */
const partOf = (value: unknown, name: string) =>
  areCombinations(value) ? value.find(row => keyOf(row) === name) : isObject(value) ? value[name] : undefined

interface Save<Value> {
  edited: Value
  merged: Value
}
/**
 * What counts as unedited after a save without an answer: where the host shows what was sent, it is what was entered. Each
 * part is compared by itself, since the host may write others its own way, such as "120.00" for "120".
 */
function baseAfter<Value>(base: Value, { edited, merged }: Save<Value>, current: Value): Value {
  if (meansSame(merged, current)) return edited
  const partAfter = (part: unknown, name: string) =>
    baseAfter(part, { edited: partOf(edited, name), merged: partOf(merged, name) }, partOf(current, name)) ?? part
  if (areCombinations(base)) return base.map(row => partAfter(row, keyOf(row)!)) as Value
  if (!isObject(base) || Array.isArray(base)) return base
  return Object.fromEntries(Object.entries(base).map(([name, part]) => [name, partAfter(part, name)])) as Value
}

const copyOf = <Value>(value: Value): Value => JSON.parse(JSON.stringify(value))

/** For all saves of one form: gives what to send of it, from what the form holds and what the host has now. */
export function trackEdits<Value>(loaded: Value) {
  let base = loaded
  let last: Save<Value> | undefined
  return (edited: Value, current: Value): Value => {
    // What was set back to its first value since a save without an answer is an edit too.
    if (last) base = baseAfter(base, last, current)
    const merged = mergeEdits(base, edited, current)
    last = copyOf({ edited, merged })
    return merged
  }
}

/** What to ask before a whole text replaces the one that somebody else has stored since it was loaded, if he has. */
export const questionBeforeReplacing = (loaded: string, edited: string, current: string) =>
  current === loaded || current === edited
    ? undefined
    : { content: '内容刚被修改，继续将替换：', subject: current || '（空）' }
