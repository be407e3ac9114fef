import { ref } from 'vue'
import { encode } from '@/common/navigation/link'
import { openAddress, openPage } from '@/kit/pages'
import { isNumber, isText, isTextOrNumber, optional, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface Stored {
    /** Newest first. Earlier versions of the app wrote it; nothing adds to it now. */
    pushData: PushRecord[]
  }
}

export interface PushRecord {
  title?: string
  content: string
  /** `type` 0: no link; 1: `path` is a page of the app; otherwise it is a web address. */
  extras?: { type: number | string; path?: string }
  isSee?: boolean
  /** In milliseconds. */
  time: number
}

const isPushRecord = recordWith({
  title: optional(isText),
  content: isText,
  extras: optional(recordWith({ type: isTextOrNumber, path: optional(isText) })),
  time: isNumber,
})

export const hasLink = ({ extras }: PushRecord) => !!extras && Number(extras.type) !== 0

/** The push records on this phone. One that can't be read is left out. */
export function usePushList() {
  const pushData = ref(storage.get('pushData', Array.isArray)?.filter(isPushRecord) ?? [])
  const save = () => storage.set('pushData', pushData.value)

  function open(record: PushRecord) {
    record.isSee = true
    save()
    const path = record.extras?.path ?? ''
    if (Number(record.extras?.type) === 1) openAddress(path)
    else void openPage('pages/web/web_title', { url: encode(path) })
  }
  function remove(record: PushRecord) {
    pushData.value = pushData.value.filter(other => other !== record)
    save()
  }
  return { pushData, open, remove }
}
