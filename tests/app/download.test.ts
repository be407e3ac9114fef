import { Filesystem } from '@capacitor/filesystem'
import { afterEach, expect, test, vi } from 'vitest'
import { downloadFile, releaseFile } from '@/common/media/download'

const device = vi.hoisted(() => ({ installed: false, phone: { ask: async () => {} } }))
vi.mock('@/kit/native', () => device)
vi.mock('@capacitor/core', () => ({
  Capacitor: { convertFileSrc: (uri: string) => uri.replace('file://', 'https://localhost/_capacitor_file_') },
}))
vi.mock('@capacitor/filesystem', () => ({
  Directory: { Cache: 'CACHE' },
  Filesystem: {
    mkdir: vi.fn().mockRejectedValue(new Error('It exists')),
    downloadFile: vi.fn(),
    stat: async ({ path }: { path: string }) => ({ uri: `file:///cache/${path}`, size: 3 }),
    deleteFile: vi.fn(async () => {}),
  },
}))
afterEach(() => {
  vi.useRealTimers()
  device.installed = false
})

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

test('the installed app downloads to a file, which the web view and the plugins can read', async () => {
  device.installed = true
  vi.stubGlobal('fetch', async () => new Response('abc', { headers: { 'content-type': 'video/mp4' } }))
  const url = 'https://files.example/long.mp4?sign=1'
  const file = (await downloadFile(url))!
  expect(Filesystem.downloadFile).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ url, directory: 'CACHE', readTimeout: 60_000 }),
  )
  expect(file).toMatchObject({ name: expect.stringMatching(/^\d+\.mp4$/), size: 3, type: 'video/mp4' })
  expect(file.path).toBe(`https://localhost/_capacitor_file_/cache/shared/${file.name}`)
  releaseFile(file.path)
  await vi.waitFor(() =>
    expect(Filesystem.deleteFile).toHaveBeenCalledExactlyOnceWith({ path: `file:///cache/shared/${file.name}` }),
  )

  vi.mocked(Filesystem.downloadFile).mockRejectedValueOnce(new Error('404'))
  expect(await downloadFile(url, 'a.xlsx')).toBeUndefined()
})
