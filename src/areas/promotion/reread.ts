import { toast } from '@/kit/dialogs'

/**
 * For an action that changes a record, such as a draw or a transfer. Once the host may have acted, the user must see the
 * record's new state before he decides on another.
 */
export function useReread(record: { data: unknown; load: () => Promise<unknown> }, read = record.load) {
  /** What the record held before the action. Any later load that succeeds replaces it, also a pull-down's. */
  let before: { data: unknown } | undefined
  const isOutdated = () => !!before && before.data === record.data

  async function readAgain() {
    before = { data: record.data }
    await read()
  }

  /** True: the record was still outdated, so this tap has read it and must send nothing. */
  async function catchUp() {
    if (!isOutdated()) return false
    await read()
    if (isOutdated()) toast('网络异常，请检查网络')
    return true
  }
  return { readAgain, catchUp }
}
