import { Capacitor } from '@capacitor/core'
import { Directory, Filesystem } from '@capacitor/filesystem'
import type { DocumentResult, LocalFile } from '../device'
import { blobAt } from '../localFile'
import { installed } from '../native'
import { toDataUrl } from './dataUrl'
import { download } from './save'

/** The file's full path. In a browser the plugin keeps files in IndexedDB. */
async function write(blob: Blob, directory: Directory, folder: string, name: string) {
  const dataUrl = await toDataUrl(blob)
  // The name may come from outside, and must not lead out of the folder.
  const path = `${folder}/${name.replace(/[/\\]|^\.+/g, '_')}`
  const data = dataUrl.slice(dataUrl.indexOf(',') + 1)
  return (await Filesystem.writeFile({ path, data, directory, recursive: true })).uri
}

/** Other apps can only read a real file. The system clears the cache when it needs the space. */
export const writeToCache = (file: File) => write(file, Directory.Cache, 'shared', file.name)

/**
 * Downloads a file to the phone's cache, without asking the host for leave (CORS). Fails when nothing has come for
 * `stallMs`. Its path is the address by which the web view reads it.
 */
export async function downloadToCache(url: string, stallMs: number, name?: string): Promise<LocalFile> {
  const extension = /\.(\w+)$/.exec(name ?? new URL(url).pathname)?.[1] ?? 'bin'
  const place = { path: `shared/${Date.now()}.${extension}`, directory: Directory.Cache }
  await Filesystem.mkdir({ path: 'shared', directory: place.directory }).catch(() => {}) // it may exist
  // `@capacitor/file-transfer` would ask for the storage permission up to Android 10.
  await Filesystem.downloadFile({ url, ...place, connectTimeout: stallMs, readTimeout: stallMs })
  const { uri, size } = await Filesystem.stat(place)
  const path = Capacitor.convertFileSrc(uri)
  const { headers, body } = await fetch(path)
  void body?.cancel()
  return { path, name: name ?? place.path.split('/')[1]!, size, type: headers.get('content-type') ?? '' }
}

/** The URI by which plugins know a downloaded file. Undefined for any other address. */
export function fileUri(address: string) {
  const [, path] = address.split('/_capacitor_file_/')
  return path && `file:///${path}`
}

/** The system may have removed it already. */
export const removeDownload = (address: string) => Filesystem.deleteFile({ path: fileUri(address)! }).catch(() => {})

export const keepFile = async ({ path, name }: LocalFile, folder: string) =>
  write(await blobAt(path), Directory.Data, `kept/${folder}`, name)

export const removeKeptFile = (path: string) => Filesystem.deleteFile({ path })

export async function removeFiles() {
  const folders = [
    { path: 'shared', directory: Directory.Cache },
    { path: 'kept', directory: Directory.Data },
  ]
  // A folder that was never written to can't be removed.
  await Promise.allSettled(folders.map(folder => Filesystem.rmdir({ ...folder, recursive: true })))
}

export async function openKeptFile(path: string): Promise<DocumentResult> {
  if (installed) {
    const { FileViewer } = await import('@capacitor/file-viewer')
    return FileViewer.openDocumentFromLocalPath({ path }).then(
      () => 'opened',
      () => 'unsupported',
    )
  }
  const found = await Filesystem.readFile({ path }).catch(() => undefined)
  if (!found) return 'unavailable'
  const { data } = found
  const content = typeof data === 'string' ? Uint8Array.from(atob(data), letter => letter.charCodeAt(0)) : data
  download(new File([content], path.split('/').at(-1)!, { type: 'application/octet-stream' }))
  return 'opened'
}
