/* FLV tags of H.264 and AAC, each with the length that follows it in a stream. */

export const flvHeader = Uint8Array.of(0x46, 0x4c, 0x56, 1, 5, 0, 0, 0, 9, 0, 0, 0, 0)

export interface Tag {
  track: 'video' | 'audio'
  /** "config" is the codec's own header, which a decoder needs first. Every audio frame is a key frame. */
  kind: 'config' | 'key' | 'delta'
  seconds: number
  data: Uint8Array
}

const headerSize = 11
const trackTypes = { audio: 8, video: 9 }

export function writeTag({ track, kind, seconds, data }: Tag) {
  const packetType = kind === 'config' ? 0 : 1
  // The composition time is 0: the baseline profile never reorders frames.
  const prefix = track === 'video' ? [kind === 'delta' ? 0x27 : 0x17, packetType, 0, 0, 0] : [0xaf, packetType]
  const size = prefix.length + data.length
  const bytes = new Uint8Array(headerSize + size + 4)
  const view = new DataView(bytes.buffer)
  const ms = Math.max(0, Math.round(seconds * 1000))
  view.setUint32(0, (trackTypes[track] << 24) | size)
  // The time's highest byte comes last.
  view.setUint32(4, (ms << 8) | (ms >>> 24))
  bytes.set(prefix, headerSize)
  bytes.set(data, headerSize + prefix.length)
  view.setUint32(headerSize + size, headerSize + size)
  return bytes
}

export function readTag(bytes: Uint8Array): Tag {
  const track = bytes[0] === trackTypes.video ? 'video' : 'audio'
  const time = new DataView(bytes.buffer, bytes.byteOffset).getUint32(4)
  return {
    track,
    kind: bytes[headerSize + 1] === 0 ? 'config' : bytes[headerSize] === 0x27 ? 'delta' : 'key',
    seconds: ((time >>> 8) | (time << 24)) / 1000,
    data: bytes.subarray(headerSize + (track === 'video' ? 5 : 2), -4),
  }
}

/** A codec's `description` as bytes. */
export const bytesOf = (source: AllowSharedBufferSource) =>
  ArrayBuffer.isView(source)
    ? new Uint8Array(source.buffer, source.byteOffset, source.byteLength)
    : new Uint8Array(source)
