import { ALL_FORMATS, BlobSource, BufferTarget, Conversion, Input, Mp4OutputFormat, Output } from 'mediabunny'
import type { LocalFile } from '@/kit/device'
import { blobAt, toLocalFile } from '@/kit/localFile'

/** The part of a video between two times in seconds, as an MP4. Rejects rather than lose its picture or its sound. */
export async function cutVideo({ path }: LocalFile, start: number, end: number): Promise<LocalFile> {
  const input = new Input({ source: new BlobSource(await blobAt(path)), formats: ALL_FORMATS })
  const output = new Output({ format: new Mp4OutputFormat({ fastStart: 'in-memory' }), target: new BufferTarget() })
  try {
    const conversion = await Conversion.init({
      input,
      output,
      tracks: 'primary',
      trim: { start, end },
      // A copy is quick, but keeps the frames back to the last key frame hidden in the file: one second at most.
      copy: { boundaryTolerance: 1 },
      showWarnings: false,
    })
    const lost = conversion.discardedTracks.find(({ reason }) => reason !== 'discarded_by_user')
    if (lost) throw new Error(`The ${lost.track.type} track can't be cut: ${lost.reason}`)
    await conversion.execute()
  } finally {
    input.dispose()
  }
  return toLocalFile(new Blob([output.target.buffer!], { type: 'video/mp4' }), `${Date.now()}.mp4`)
}
