import { computed, reactive, ref } from 'vue'
import { toastIfLost } from '@/common/data/lost'
import { im } from '@/common/im'
import { actionSheet, modal, toast } from '@/kit/dialogs'
import { collectMerged } from './collect'
import { forwardEach, forwardMerged } from './forward'
import type { Partner } from './partner'
import type { Row } from './rows'
import type { Timeline } from './timeline'

export type Selection = ReturnType<typeof useSelection>

/** True: they are gone. A refusal is told. */
export const deleteRows = (rows: Row[]) =>
  im.deleteMessage(rows.map(({ message }) => message)).then(
    () => true,
    (error: Error) => void toast(error.message),
  )

/** An unsent message may point to files that only this phone has. */
export const isSelectable = ({ message }: Row) => message.status === 'success' && !message.isRevoked

/** Several messages at once. Only an action, or leaving the page, ends the mode. */
export function useSelection(partner: Partner, timeline: Timeline, { newestFirst }: { newestFirst: boolean }) {
  const isCheckMsg = ref(false)
  const checked = computed(() => timeline.msgList.filter(row => row.isChecked && isSelectable(row)))
  const bundle = () => (newestFirst ? checked.value.toReversed() : checked.value)

  function start(pressed: Row) {
    for (const row of timeline.msgList) row.isChecked = row === pressed
    isCheckMsg.value = true
  }

  function checkFalse() {
    for (const row of timeline.msgList) row.isChecked = false
    isCheckMsg.value = false
  }

  /** Ends the mode and hands back the rows that were taken from it. */
  function take(rows: Row[]) {
    checkFalse()
    return rows
  }

  async function checkShare() {
    const choice = await actionSheet(['逐条转发', '合并转发'])
    if (choice === 1) return forwardMerged(partner, take(bundle()))
    if (choice !== 0 || !(await modal({ content: '语音、红包消息将不会被转发', cancel: false }))) return
    await forwardEach(take(checked.value.filter(({ content }) => !['voice', 'redBag'].includes(content.kind))))
  }

  async function checkDel() {
    if ((await modal({ content: '确认删除？', ok: '删除' })) && (await deleteRows(checked.value))) checkFalse()
  }

  return reactive({
    isCheckMsg,
    isEmpty: computed(() => !checked.value.length),
    start,
    checkShare: () => checkShare().catch(toastIfLost),
    collect: () => collectMerged(partner, take(bundle())).catch(toastIfLost),
    checkDel,
  })
}
