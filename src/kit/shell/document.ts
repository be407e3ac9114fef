import type { DocumentResult } from '../device'
import { isRemote } from '../http'
import { blobAt } from '../localFile'
import { installed } from '../native'
import { download } from './save'

/** How the viewer's plugin names a failed download. Only that of iPhones downloads by itself. */
const downloadFailed = 'OS-PLUG-FLVW-0012'

export async function openDocument(url: string, name = url.split('/').at(-1)!): Promise<DocumentResult> {
  if (installed && !isRemote(url)) {
    const { openKeptFile, writeToCache } = await import('./files')
    return openKeptFile(await writeToCache(new File([await blobAt(url)], name)))
  }
  if (installed) {
    const { FileViewer } = await import('@capacitor/file-viewer')
    return FileViewer.openDocumentFromUrl({ url }).then(
      () => 'opened',
      ({ code }) => (code === downloadFailed ? 'unavailable' : 'unsupported'),
    )
  }
  const reply = await fetch(url).catch(() => undefined)
  const bytes = reply?.ok && (await reply.arrayBuffer().catch(() => undefined))
  if (!bytes) return 'unavailable'
  // Saved as plain bytes: a stranger's HTML must never open as a page of this origin.
  download(new File([bytes], name, { type: 'application/octet-stream' }))
  return 'opened'
}
