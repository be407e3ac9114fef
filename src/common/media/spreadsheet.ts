import dayjs from 'dayjs'
import { reactive, ref, shallowRef } from 'vue'
import { accepted } from '@/config/request'
import { session } from '@/config/session'
import { keepFile, openDocument, openKeptFile, removeKeptFile, type DocumentResult, type LocalFile } from '@/kit/device'
import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { isText, listOf, recordWith } from '@/kit/shape'
import { storage, type Stored } from '@/kit/storage'
import { useOpening, useSubmit } from '../data/submit'
import { comesToFront } from '../navigation/onTop'
import { downloadFile, releaseFile } from './download'

export interface KeptExport {
  name: string
  /** The file's full local path. */
  url: string
  /** "2026.04.08" */
  time: string
}
/** The storage keys that an area has declared as `KeptExport[]`. */
type HistoryKey = { [K in keyof Stored]: Stored[K] extends KeptExport[] ? K : never }[keyof Stored]
type ExportReply = { code: number; msg: string; data: { download_url: string } | null }

interface ExportOptions {
  historyKey?: HistoryKey
  /** The mask's text. */
  waiting?: string
  /** The toast for a file that can't be downloaded or kept. */
  failure?: string
}

const historyLength = 6
const historyShape = listOf(recordWith({ name: isText, url: isText, time: isText }))

async function view(opening: Promise<DocumentResult>) {
  if ((await opening.catch(() => 'unsupported')) === 'unsupported') toast('暂不支持打开该类型文件')
}

/** Keeps the file, and puts it at the head of the history. Undefined if the phone can't keep it. */
async function addToHistory(key: HistoryKey, file: LocalFile) {
  const url = await keepFile(file, key).catch(() => undefined)
  if (!url) return undefined
  const earlier = (storage.get(key, historyShape) ?? []).filter(entry => entry.url !== url)
  for (const entry of earlier.splice(historyLength - 1)) void removeKeptFile(entry.url).catch(() => {})
  const history = [{ name: file.name, url, time: dayjs().format('YYYY.MM.DD') }, ...earlier]
  storage.set(key, history)
  return history
}

/**
 * Has the host write a spreadsheet, downloads it and opens it. With `historyKey` the file is kept instead, and
 * `<ExportPopup>` offers it beside the earlier ones.
 */
export function useExport<Sent extends unknown[]>(
  ask: (...sent: Sent) => Promise<ExportReply>,
  { historyKey, waiting = '下载中', failure = '下载失败' }: ExportOptions = {},
) {
  const page = usePage()
  /** Newest first. */
  const history = shallowRef<KeptExport[]>([])
  const isPopupOpen = ref(false)

  async function fetchFile(...sent: Sent) {
    const data = await accepted(ask(...sent))
    const name = `cx-${dayjs().format('YYYYMMDDHHmmss')}.xlsx`
    const file = data?.download_url ? await downloadFile(data.download_url, name) : undefined
    if (!file) toast(failure)
    return file
  }

  async function keep(key: HistoryKey, file: LocalFile) {
    const kept = await addToHistory(key, file)
    if (!kept) return toast(failure)
    history.value = kept
    isPopupOpen.value = true
  }

  const { submit: run } = useSubmit(async (...sent: Sent) => {
    const endLoading = loading(waiting)
    const asker = session.user?.id
    try {
      const file = await fetchFile(...sent)
      // The file may hold what only its asker may read.
      if (!file || session.user?.id !== asker) return
      if (historyKey) await keep(historyKey, file)
      endLoading()
      if (!historyKey && (await comesToFront(page))) await view(openDocument(file.path, file.name))
      releaseFile(file.path)
    } finally {
      endLoading()
    }
  })
  const { submit: open } = useOpening(({ url }: KeptExport) => view(openKeptFile(url)))

  return reactive({ run, open, history, isPopupOpen })
}
