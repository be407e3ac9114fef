import { expect, test, vi } from 'vitest'
import { downloadFile } from '@/common/media/download'

test.each([
  { gaps: [50, 50, 50], size: 3 },
  { gaps: [50, 61, 1], size: undefined },
])('a download with pauses of $gaps seconds gives $size bytes', async ({ gaps, size }) => {
  vi.useFakeTimers()
  vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:copy')
  vi.stubGlobal('fetch', async (_: string, { signal }: RequestInit) => {
    const body = new ReadableStream({
      async start(stream) {
        signal!.onabort = () => stream.error(signal!.reason)
        for (const seconds of gaps) {
          await new Promise(done => setTimeout(done, seconds * 1000))
          if (signal!.aborted) return
          stream.enqueue(new Uint8Array(1))
        }
        stream.close()
      },
    })
    return { ok: true, body, headers: new Headers() }
  })
  const file = downloadFile('https://files.example/long.mp4')
  await vi.runAllTimersAsync()
  expect((await file)?.size).toBe(size)
})
