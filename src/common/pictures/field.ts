import { until } from '@vueuse/core'
import { computed, reactive, ref } from 'vue'
import { Unanswered } from '@/config/request'
import { session } from '@/config/session'
import { settings } from '@/config/settings'
import type { LocalFile } from '@/kit/device'
import { loading, toast } from '@/kit/dialogs'
import { imgUrl } from './address'
import { useOpening } from '../data/submit'
import { uploadToStore } from '../ossutil/uploadFile'
import { pickPictures, uploadPictures, type StoredPicture } from './upload'

export interface PictureOptions {
  max: number
  /** "host": one request for each picture. "hostBatch": one request for all. "store": the object store. */
  to?: 'host' | 'hostBatch' | 'store'
  base?: 'second'
  /** Whether a picture is uploaded as soon as it is picked, or anew with each `finish()`. */
  when?: 'picked' | 'submit'
  /** A picture that the host refuses stops the form too, instead of being left out. */
  needsAll?: boolean
  /** Asks the user for at most `room` pictures. By default compressed ones, from a source that he chooses. */
  pick?: (room: number) => Promise<LocalFile[]>
  /** Masks the page until the uploads that started together have ended or one has failed, and toasts each failure. */
  blocking?: boolean
  /** The toast when `finish()` fails. */
  failure?: string
}

export interface Tile {
  id: number
  /** What the tile shows. */
  src: string
  state: 'local' | 'uploading' | 'stored' | 'failed'
  /** What the host has answered with a refusal: the picture alone, or several together, of which one may be to blame. */
  refused?: 'alone' | 'together'
  /** Missing for a picture that came from the host. */
  file?: LocalFile
  stored?: StoredPicture
  /** The number of its latest upload; the result of an earlier one is ignored. */
  attempt: number
  /** Counts up with the uploads that have ended. */
  rank: number
}
type PickedTile = Tile & { file: LocalFile }
const isPicked = (tile: Tile): tile is PickedTile => !!tile.file

export type Pictures = ReturnType<typeof usePictures>

/** The pictures of a form and their uploads. `<PictureField>` draws them; the form's submit awaits `finish()`. */
export function usePictures({
  max,
  to = 'host',
  base,
  when = 'picked',
  needsAll = when === 'submit',
  pick = count => pickPictures({ count, compressed: true }),
  blocking = false,
  failure = '上传失败',
}: PictureOptions) {
  const tiles = ref<Tile[]>([])
  const room = computed(() => max - tiles.value.length)
  const isUploading = computed(() => tiles.value.some(tile => tile.state === 'uploading'))
  /** What `finish()` returns or tries again. The user has been told of a refused picture when he picked it. */
  const included = computed(() => tiles.value.filter(tile => needsAll || tile.refused !== 'alone'))
  let counter = 0

  const newTile = (tile: Pick<Tile, 'src' | 'state' | 'file' | 'stored'>) =>
    reactive<Tile>({ id: ++counter, attempt: 0, rank: counter, ...tile })

  async function transfer(files: LocalFile[]): Promise<{ results: StoredPicture[]; refused?: Tile['refused'] }> {
    try {
      if (to === 'store') {
        const url = await uploadToStore(files[0]!, 'uploads/front/image/')
        return { results: [{ key: '', path: url.slice(settings.files.length), url }] }
      }
      const { msg, stored } = await uploadPictures(to === 'hostBatch' ? files : files[0]!, { base })
      if (stored.length) return { results: stored }
      if (when === 'picked') toast(msg || failure)
      return { results: [], refused: files.length > 1 ? 'together' : 'alone' }
    } catch (error) {
      if (!(error instanceof Unanswered)) reportError(error)
      else if (blocking && error.why === 'failed') toast(failure)
      return { results: [] }
    }
  }

  async function uploadTogether(batch: PickedTile[]) {
    const attempt = ++counter
    for (const tile of batch) Object.assign(tile, { state: 'uploading', refused: undefined, attempt })
    const { results, refused } = await transfer(batch.map(tile => tile.file))
    const isComplete = results.length >= batch.length // otherwise it's unknown which one the host has left out
    batch.forEach((tile, index) => {
      const stored = isComplete ? results[index] : undefined
      if (tile.attempt === attempt)
        Object.assign(tile, { state: stored ? 'stored' : 'failed', refused, stored, rank: ++counter })
    })
    // The host may answer one file with several pictures.
    if (when === 'picked' && batch.some(tile => tile.attempt === attempt && tiles.value.includes(tile)))
      for (const stored of results.slice(batch.length, batch.length + room.value))
        tiles.value.push(newTile({ src: stored.url, state: 'stored', stored }))
  }

  function startUpload(chosen: Tile[]) {
    const picked = chosen.filter(isPicked)
    // After a failure each goes out alone: one file that the host doesn't take would keep the others out again.
    const isTogether = to === 'hostBatch' && (when === 'submit' || picked.every(({ state }) => state !== 'failed'))
    const batches = isTogether ? [picked] : picked.map(tile => [tile])
    for (const batch of batches) if (batch.length) void uploadTogether(batch)
    if (blocking && picked.length) void maskUploads(picked)
  }

  function maskUploads(running: Tile[]) {
    const isAny = (state: Tile['state']) => running.some(tile => tile.state === state)
    return until(() => isAny('failed') || !isAny('uploading'))
      .toBe(true)
      .finally(loading('上传中'))
  }

  /** Takes files that the page has got by itself. */
  function addFiles(files: LocalFile[]) {
    const added = files.slice(0, Math.max(0, room.value)).map(file => newTile({ src: file.path, state: 'local', file }))
    tiles.value.push(...added)
    if (when === 'picked') startUpload(added)
  }
  const { submit: add } = useOpening(async () => addFiles(await pick(room.value)))

  /** Replaces all tiles by pictures that the host already has: paths or addresses, with their keys where known. */
  function reset(saved: (string | { key: string; path: string })[] = []) {
    tiles.value = saved.map(picture => {
      const { key, path } = typeof picture === 'string' ? { key: '', path: picture } : picture
      return newTile({ src: imgUrl(path), state: 'stored', stored: { key, path, url: imgUrl(path) } })
    })
  }

  /**
   * Tries failed uploads again, waits for all and returns the stored pictures. When one fails, the user is told and the
   * action ends, as with `accepted`.
   */
  async function finish(): Promise<StoredPicture[]> {
    startUpload(included.value.filter(({ state }) => when === 'submit' || state === 'failed'))
    const began = ++counter
    const { changesOfUser } = session
    const failed = () => tiles.value.find(tile => tile.state === 'failed' && tile.rank > began)
    await until(() => !!failed() || !isUploading.value).toBe(true)
    // The form's request would go out under the new login.
    if (session.changesOfUser !== changesOfUser) throw new Unanswered('userChanged')
    // The host's reason for a refusal is on the screen already, unless the form alone tells of it.
    if (failed()) {
      if (!failed()!.refused || when === 'submit') toast(failure)
      throw new Unanswered('refused')
    }
    return tiles.value.flatMap(tile => tile.stored ?? [])
  }

  return reactive({
    tiles,
    included,
    max,
    room,
    isUploading,
    add,
    addFiles,
    reset,
    finish,
    retry: (tile: Tile) => startUpload([tile]),
    remove: (tile: Tile) => void (tiles.value = tiles.value.filter(other => other.id !== tile.id)),
    move: (from: number, place: number) => void tiles.value.splice(place, 0, ...tiles.value.splice(from, 1)),
  })
}
