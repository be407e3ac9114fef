export interface CdnFile {
  type: string
  bytes: Uint8Array
}

/** Answers with the file, or with the part that a `Range` header names: without that a player can't seek. */
export function sendRange({ type, bytes }: CdnFile, range: string | undefined, more: Record<string, string>) {
  const size = bytes.length
  const headers = { ...more, 'content-type': type || 'application/octet-stream', 'accept-ranges': 'bytes' }
  const [, from, to] = /^bytes=(\d*)-(\d*)$/.exec(range ?? '') ?? []
  if (!from && !to) return new Response(bytes.slice(), { headers: { ...headers, 'content-length': String(size) } })

  // "bytes=-500" is the last 500 bytes.
  const first = from ? Number(from) : Math.max(0, size - Number(to))
  const last = from && to ? Math.min(Number(to), size - 1) : size - 1
  if (first > last) return new Response(null, { status: 416, headers: { ...more, 'content-range': `bytes */${size}` } })
  return new Response(bytes.slice(first, last + 1), {
    status: 206,
    headers: { ...headers, 'content-range': `bytes ${first}-${last}/${size}`, 'content-length': `${last - first + 1}` },
  })
}
