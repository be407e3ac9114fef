import { awakeWhile } from '@/kit/awake'
import type { LocalFile } from '@/kit/device'
import { isRemote } from '@/kit/http'
import { toLocalFile } from '@/kit/localFile'
import { installed } from '@/kit/native'

/** A long video may take many minutes, so a download fails only when nothing has come for this long. */
const stallMs = 60_000

async function fetchBlob(address: string) {
  const controller = new AbortController()
  const watchForStall = () => setTimeout(() => controller.abort(), stallMs)
  let timer = watchForStall()
  try {
    const { ok, body, headers } = await fetch(address, { signal: controller.signal })
    if (!ok || !body) return undefined
    const reader = body.getReader()
    const parts: BlobPart[] = []
    for (let part = await reader.read(); !part.done; part = await reader.read()) {
      parts.push(part.value)
      clearTimeout(timer)
      timer = watchForStall()
    }
    return new Blob(parts, { type: headers.get('content-type') ?? '' })
  } finally {
    clearTimeout(timer)
  }
}

/**
 * A local copy of the file at a URL or a local path; undefined if it can't be read. Without `name` it is named after
 * the time and its type.
 */
export async function downloadFile(address: string, name?: string): Promise<LocalFile | undefined> {
  try {
    if (installed && isRemote(address))
      return await awakeWhile((await import('@/kit/shell/files')).downloadToCache(address, stallMs, name))
    const blob = await fetchBlob(address)
    if (!blob) return undefined
    return toLocalFile(blob, name || `${Date.now()}.${blob.type.split(/[/+;]/)[1] ?? 'bin'}`)
  } catch {
    return undefined
  }
}

/** Frees a copy that `downloadFile` has made. */
export function releaseFile(path: string) {
  if (path.startsWith('blob:')) URL.revokeObjectURL(path)
  else void import('@/kit/shell/files').then(({ removeDownload }) => removeDownload(path))
}
