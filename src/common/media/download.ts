import type { LocalFile } from '@/kit/device'

/**
 * A local copy of the file at a URL or a local path; undefined if it can't be read. Without `name` it is named after
 * the time and its type.
 */
export async function downloadFile(address: string, name?: string): Promise<LocalFile | undefined> {
  try {
    const reply = await fetch(address, { signal: AbortSignal.timeout(60_000) })
    if (!reply.ok) return undefined
    const blob = await reply.blob()
    const { size, type } = blob
    name ||= `${Date.now()}.${type.split(/[/+;]/)[1] ?? 'bin'}`
    return { path: URL.createObjectURL(blob), name, size, type }
  } catch {
    return undefined
  }
}
