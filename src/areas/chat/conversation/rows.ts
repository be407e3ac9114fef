import { computed, shallowReactive } from 'vue'
import type { Message } from '@/common/im'
import { formatDateTime, timeStampToIsToday, withinMinute } from '@/common/imTools'
import { readContent, type Content } from '../messages/content'

/** A message with what one page shows of it. The message record itself is shared by all pages. */
export interface Row {
  readonly message: Message
  /** Follows modifications of the message. */
  readonly content: Content
  /** Empty: no label above the message. */
  timeFormat: string
  isChecked: boolean
}

/** Empty for a message of just now, unless the one before it, sent at `previous`, is of another day. */
export function timeLabel(seconds: number, previous = seconds) {
  const time = seconds * 1000
  if (!timeStampToIsToday(time)) return formatDateTime(time, 'str')
  return withinMinute(time, 10) && timeStampToIsToday(previous * 1000) ? '' : formatDateTime(time, 'H:i:s')
}

/** The row of a message. If a modification leaves nothing that can be read, it goes on showing the `first` content. */
export function setSingItem(message: Message, first: Content, previous?: number): Row {
  const content = computed(() => readContent(message) ?? first)
  return shallowReactive({
    message,
    timeFormat: timeLabel(message.time, previous),
    isChecked: false,
    get content() {
      return content.value
    },
  })
}

/** What is on its way stands last. */
const isOnItsWay = ({ message }: Row) => !message.sequence && message.status !== 'fail'

/** The order of the conversation. A message that has failed stays where it was written, and newer ones come below it. */
export function byPosition(a: Row, b: Row) {
  if (isOnItsWay(a) !== isOnItsWay(b)) return isOnItsWay(a) ? 1 : -1
  const [one, other] = [a.message, b.message]
  if (one.sequence && other.sequence) return one.sequence - other.sequence
  return one.time - other.time || other.sequence - one.sequence // a delivered one stands above a failed one of its second
}
