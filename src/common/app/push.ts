import { until } from '@vueuse/core'
import { isVoiceOn, notify, onPush, playSound } from '@/kit/device'
import { isOnAir, isScreenShared } from '@/kit/live/onAir'
import { openPage } from '@/kit/pages'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface Stored {
    /** "no": incoming money is not read aloud. */
    isVoice: 'yes' | 'no'
  }
}

/** The payload of a push. Flags are 1 or 0. */
interface Notice {
  params: { id: string | number; title: string; content: string; is_show: number | string; is_read: number | string }
}

/** Shows incoming pushes, reads them aloud, and opens the tapped ones. */
export const listenForPushes = () =>
  onPush(({ type, data }) => {
    const notice = noticeIn(type === 'receive' ? data.content : data.payload)
    if (type === 'receive' && notice?.params?.content) receive(notice)
    if (type === 'click' && notice?.params?.id) open(notice)
  })

/** Deferred, because a shell may report the tap that started the app before the first page is queued. */
const open = ({ params: { id } }: Notice) => queueMicrotask(() => openPage('pages/chat/message/messageDetail', { id }))

/** The phone returns a payload as an object or as JSON. One that doesn't parse is ignored. */
function noticeIn(content: unknown): Notice | undefined {
  try {
    return typeof content === 'string' ? JSON.parse(content) : (content as Notice)
  } catch {
    return undefined
  }
}

function receive(notice: Notice) {
  const { title, content, is_show, is_read } = notice.params
  // In a live, the whole audience would see and hear of the user's income.
  if (Number(is_show) === 1) notify(title, isScreenShared() ? '' : content, notice).catch(console.warn)
  if (Number(is_read) !== 1 || storage.get('isVoice') === 'no' || isOnAir()) return
  // A voice message that is being recorded would tell its receiver of the user's income.
  const chime = until(isVoiceOn)
    .toBe(false)
    .then(() => playSound('/static/money.mp3'))
  // The voice loads while the chime plays.
  import('../yuyin').then(({ speakAfter }) => speakAfter(chime, content)).catch(console.warn)
}
