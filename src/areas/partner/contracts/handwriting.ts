import { onScopeDispose, reactive } from 'vue'
import { listenOnce } from '@/kit/events'
import { blobAt } from '@/kit/localFile'
import { openPage } from '@/kit/pages'
import { toDataUrl } from '@/kit/shell/dataUrl'
import { storage } from '@/kit/storage'
import type { SignatureField } from './api'

interface Writing {
  /** The picture's local address. */
  imgShow: string
  /** The same picture as a data URL; empty until it has been read. */
  img: string
}

/** The pictures that the pad has returned, by their field's key. */
export function useHandwriting() {
  const writings = reactive(new Map<string, Writing>())
  const release = (writing?: Writing) => writing && URL.revokeObjectURL(writing.imgShow)

  async function take(key: string, imgShow: string) {
    release(writings.get(key))
    const writing = reactive({ imgShow, img: '' })
    writings.set(key, writing)
    writing.img = await toDataUrl(await blobAt(imgShow))
  }

  // A pad that was left without a picture leaves its listener behind, which must not get the next field's.
  let stopListening = () => {}
  function openPad({ value, intro }: SignatureField) {
    stopListening()
    stopListening = listenOnce('signBack', address => take(value, address))
    storage.set('signIntro', intro)
    return openPage('pages/tools/contract/sign', { type: value })
  }
  onScopeDispose(() => {
    stopListening()
    writings.forEach(release)
  })

  /** The `sign_content` to submit. Undefined while a field is unsigned. */
  function contentOf(fields: SignatureField[]) {
    const entries = fields.map(({ value }) => [value, writings.get(value)?.img])
    return entries.every(([, img]) => img) ? JSON.stringify(Object.fromEntries(entries)) : undefined
  }

  return { writings, openPad, contentOf }
}
