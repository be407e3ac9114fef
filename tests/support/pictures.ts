import { vi } from 'vitest'
import type { LocalFile } from '@/kit/device'

/** What the phone's album hands over. Each photo's content is its name. */
export const photos = (...names: string[]): LocalFile[] =>
  names.map(name => Object.assign(new File([name], `${name}.png`, { type: 'image/png' }), { path: `blob:${name}` }))

interface HeldUpload {
  /** The file names by form field. */
  files: Record<string, string>
  pass: () => void
  fail: () => void
}

/** Holds back every upload of the open app until the test lets it pass or fail. */
export function holdUploads() {
  const held: HeldUpload[] = []
  const send = fetch
  vi.stubGlobal('fetch', async (input: string | URL, init?: RequestInit) => {
    if (init?.body instanceof FormData) {
      const parts = [...init.body].flatMap(([field, part]) => (typeof part === 'string' ? [] : [[field, part.name]]))
      await new Promise<void>((pass, reject) =>
        held.push({ files: Object.fromEntries(parts), pass, fail: () => reject(new TypeError('Failed to fetch')) }),
      )
    }
    return send(input, init)
  })
  /** Waits for the next upload that carries the photo of this name. */
  return (name: string) =>
    vi.waitFor(() => {
      const index = held.findIndex(({ files }) => Object.values(files).includes(`${name}.png`))
      if (index < 0) throw new Error(`"${name}" is not being uploaded`)
      return held.splice(index, 1)[0]!
    }, 5000)
}
