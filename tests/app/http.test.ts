import { CapacitorHttp, type HttpOptions, type HttpResponse } from '@capacitor/core'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { callHost, type HttpCall } from '@/kit/http'

const device = vi.hoisted(() => ({ installed: false, phone: { platform: 'android' } }))
vi.mock('@/kit/native', () => device)
vi.mock('@capacitor/core', () => ({ CapacitorHttp: { request: vi.fn() } }))

/** What reaches the host, the same for both ways. */
async function read(request: Request) {
  const [type = ''] = (request.headers.get('content-type') ?? '').split(';')
  const isForm = type === 'multipart/form-data'
  const parts = isForm ? [...(await request.formData())] : []
  const readPart = async ([name, part]: [string, FormDataEntryValue]) =>
    typeof part === 'string' ? [name, part] : [name, part.name, part.type, await part.text()]
  return {
    method: request.method,
    url: request.url,
    token: request.headers.get('token'),
    type,
    body: isForm ? await Promise.all(parts.map(readPart)) : await request.text(),
  }
}

const host = vi.fn<(call: Awaited<ReturnType<typeof read>>) => Response | Promise<Response>>()

/** The plugin's rules, as its Android and iOS sources have them. */
async function callOfPlugin({ url, method = 'GET', headers, data, dataType }: HttpOptions): Promise<HttpResponse> {
  let body = data
  if (dataType === 'formData') {
    body = new FormData()
    for (const { type, key, value, contentType, fileName } of data) {
      const bytes = () => Uint8Array.from(atob(value), letter => letter.charCodeAt(0))
      body.append(key, type === 'string' ? value : new File([bytes()], fileName, { type: contentType }))
    }
    headers = Object.fromEntries(Object.entries(headers!).filter(([name]) => name !== 'content-type'))
  } else if (!headers?.['content-type']) body = undefined
  const reply = await host(await read(new Request(url, { method, headers, body })))
  const isJson = reply.headers.get('content-type')?.includes('application/json')
  return { status: reply.status, data: isJson ? await reply.json() : await reply.text(), headers: {}, url }
}

beforeEach(() => {
  vi.stubGlobal('fetch', async (url: URL, { signal, ...call }: RequestInit) => {
    const sent = await read(new Request(url, call))
    const limit = new Promise<never>((_, fail) => (signal!.onabort = () => fail(signal!.reason)))
    return Promise.race([limit, host(sent)])
  })
  vi.mocked(CapacitorHttp.request).mockImplementation(callOfPlugin)
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.clearAllMocks()
})

async function onBothWays<T>(run: () => Promise<T>) {
  const results: T[] = []
  for (const installed of [false, true]) {
    device.installed = installed
    results.push(await run())
  }
  expect(CapacitorHttp.request).toHaveBeenCalledOnce()
  return results
}

function form() {
  const fields = new FormData()
  fields.set('key', '上传/1.png')
  fields.append('file[0]', new File(['上'], 'a.png', { type: 'image/png' }))
  fields.append('file[1]', new File(['b'], 'b.bin'))
  return fields
}
const url = 'https://host.example/api/User/index?name=%E4%B8%8A&tag=a+b'
const formType = 'application/x-www-form-urlencoded'
const headers = { token: 't-1' }

test.each<[string, HttpCall, object]>([
  ['a GET', { headers }, { method: 'GET', token: 't-1', body: '' }],
  [
    'a form',
    { method: 'POST', headers: { ...headers, 'content-type': formType }, body: new URLSearchParams({ 名: 'a b&c' }) },
    { method: 'POST', token: 't-1', type: formType, body: '%E5%90%8D=a+b%26c' },
  ],
  [
    'a form without headers',
    { method: 'POST', body: new URLSearchParams({ id: '7' }) },
    { type: formType, body: 'id=7' },
  ],
  [
    'JSON',
    { method: 'POST', headers: { 'content-type': 'application/json' }, body: '{"名":[1]}' },
    { type: 'application/json', body: '{"名":[1]}' },
  ],
  [
    'files',
    { method: 'POST', headers, body: form() },
    {
      token: 't-1',
      type: 'multipart/form-data',
      body: [
        ['key', '上传/1.png'],
        ['file[0]', 'a.png', 'image/png', '上'],
        ['file[1]', 'b.bin', 'application/octet-stream', 'b'],
      ],
    },
  ],
])('%s reaches the host alike from a browser and from the installed app', async (_, call, sent) => {
  host.mockImplementation(() => new Response(null))
  await onBothWays(() => callHost(url, call))
  expect(host.mock.calls).toMatchObject([[{ url, ...sent }], [{ url, ...sent }]])
})

test.each([
  ['JSON', () => Response.json({ code: 200, msg: '好' }), { status: 200, text: '{"code":200,"msg":"好"}' }],
  ['JSON that is called HTML', () => new Response('{"code":1}'), { status: 200, text: '{"code":1}' }],
  ['a gateway’s error', () => new Response('<h1>', { status: 502 }), { status: 502, text: '<h1>' }],
])('%s is the same reply on both ways', async (_, reply, expected) => {
  host.mockImplementation(reply)
  expect(await onBothWays(() => callHost(url))).toEqual([expected, expected])
})

test.each([
  ['is lost', () => Promise.reject(new TypeError('Failed to fetch'))],
  ['takes too long', () => new Promise<never>(() => {})],
])('a call whose reply %s rejects on both ways', async (_, reply) => {
  host.mockImplementation(reply)
  expect(await onBothWays(() => callHost(url, { timeout: 50 }).catch(() => 'lost'))).toEqual(['lost', 'lost'])
  // Android has no limits of its own.
  expect(CapacitorHttp.request).toHaveBeenCalledWith(expect.objectContaining({ connectTimeout: 50, readTimeout: 50 }))
})

test('the phone gets a file’s name in ASCII, and leaves a long video to the web view', async () => {
  device.installed = true
  host.mockImplementation(() => new Response(null))
  const send = (file: File) => {
    const body = new FormData()
    body.set('file', file)
    return callHost(url, { method: 'POST', body })
  }
  await send(new File(['a'], '照片 1".png'))
  expect(host.mock.lastCall![0].body).toEqual([['file', '___1_.png', 'application/octet-stream', 'a']])
  await send(Object.defineProperty(new File(['b'], 'film.mp4'), 'size', { value: 11_000_000 }))
  expect(CapacitorHttp.request).toHaveBeenCalledOnce()
  expect(host).toHaveBeenCalledTimes(2)
})
