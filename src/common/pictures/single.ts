import { until } from '@vueuse/core'
import { computed, reactive, shallowRef } from 'vue'
import { Unanswered } from '@/config/request'
import type { LocalFile } from '@/kit/device'
import { loading, toast } from '@/kit/dialogs'
import { imgUrl } from './address'
import { useOpening } from '../data/submit'
import type { Tile } from './field'
import { pickPictures, uploadPictures, type StoredPicture } from './upload'

export interface SinglePictureOptions {
  /** Asks the user for the picture: its source and how it is cut. By default the source sheet, without cutting. */
  pick?: () => Promise<LocalFile[]>
  /** The upload's field is "file[0]" instead of "file". */
  asList?: boolean
  base?: 'second'
  /** A loading mask covers the screen during the upload. */
  blocks?: boolean
}

export type SinglePicture = ReturnType<typeof useSinglePicture>

/**
 * A form's slot for one picture, drawn by `<PictureSlot>`. A new picture replaces the old one once it is stored; after
 * a refusal the old one comes back, and an upload without an answer can be repeated.
 */
export function useSinglePicture({
  pick = () => pickPictures({ compressed: true }),
  asList,
  base,
  blocks,
}: SinglePictureOptions = {}) {
  /** All that the upload returned. The last one is the picture. */
  const stored = shallowRef<StoredPicture[]>([])
  const pending = shallowRef<{ file: LocalFile; state: 'uploading' | 'failed' }>()
  const url = computed(() => stored.value.at(-1)?.url ?? '')

  const tile = computed((): Pick<Tile, 'src' | 'state'> | undefined => {
    if (pending.value) return { src: pending.value.file.path, state: pending.value.state }
    return url.value ? { src: url.value, state: 'stored' } : undefined
  })

  async function send(file: LocalFile) {
    const attempt = { file, state: 'uploading' as const }
    pending.value = attempt
    const endLoading = blocks ? loading('上传中') : undefined
    try {
      const reply = await uploadPictures(asList ? [file] : file, { base })
      if (pending.value !== attempt) return
      if (reply.stored.length) stored.value = reply.stored
      else toast(reply.msg || '上传失败')
      pending.value = undefined
    } catch (error) {
      if (!(error instanceof Unanswered)) reportError(error)
      if (pending.value === attempt) pending.value = { file, state: 'failed' }
    } finally {
      endLoading?.()
    }
  }

  const { submit: choose } = useOpening(async () => {
    const [file] = await pick()
    if (file) void send(file)
  })

  /** Shows a picture that the host already has, by its path or address; without one the slot is empty. */
  function reset(path = '', key = '') {
    pending.value = undefined
    stored.value = path ? [{ key, path, url: imgUrl(path) }] : []
  }

  /** Tries a failed upload again and waits for it. If it fails, the user is told and the action ends, as with `accepted`. */
  async function finish() {
    const [before, wasPending] = [stored.value, !!pending.value]
    if (pending.value?.state === 'failed') void send(pending.value.file)
    await until(() => pending.value?.state).not.toBe('uploading')
    if (pending.value) toast('上传失败')
    if (wasPending && (!url.value || stored.value === before)) throw new Unanswered('refused')
  }

  return reactive({
    tile,
    stored,
    /** Empty while no picture is stored. */
    url,
    choose,
    reset,
    finish,
    retry: () => pending.value && send(pending.value.file),
    /** Gives up a picture whose upload has failed. */
    discard: () => void (pending.value = undefined),
  })
}
