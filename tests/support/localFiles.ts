import { onTestFinished, vi } from 'vitest'

/** Lets the app read back the local files that it makes. Call it after `openApp`. */
export function keepLocalFiles() {
  const blobs = new Map<string, Blob>()
  let count = 0
  const create = vi.spyOn(URL, 'createObjectURL').mockImplementation(blob => {
    blobs.set(`blob:local/${++count}`, blob as Blob)
    return `blob:local/${count}`
  })
  const revoke = vi.spyOn(URL, 'revokeObjectURL').mockImplementation(path => void blobs.delete(path))
  onTestFinished(() => [create, revoke].forEach(spy => spy.mockRestore()))

  const send = fetch
  vi.stubGlobal('fetch', async (url: string | URL, init?: RequestInit) => {
    const blob = blobs.get(String(url))
    return blob ? new Response(blob) : send(url, init)
  })
}
