/** A generated melody as a WAV file, so that voice messages have something to play. */
export function melody(seconds: number) {
  const rate = 8000
  // A header of 44 bytes, then one byte per sample; 128 is silence in unsigned 8-bit sound.
  const bytes = Buffer.alloc(44 + rate * seconds, 128)
  bytes.write('RIFF', 0)
  // The file's size less the first 8 bytes: 16,036 for two seconds.
  bytes.writeUInt32LE(36 + rate * seconds, 4)
  bytes.write('WAVEfmt ', 8)
  bytes.writeUInt32LE(16, 16)
  bytes.writeUInt16LE(1, 20)
  bytes.writeUInt16LE(1, 22)
  bytes.writeUInt32LE(rate, 24)
  bytes.writeUInt32LE(rate, 28)
  bytes.writeUInt16LE(1, 32)
  bytes.writeUInt16LE(8, 34)
  bytes.write('data', 36)
  bytes.writeUInt32LE(rate * seconds, 40)
  const notes = [262, 294, 330, 392, 330, 294]
  for (let at = 0; at < rate * seconds; at++) {
    const tone = notes[Math.floor((at / rate) * 2) % notes.length]!
    // Swings between 88 and 168, within a byte.
    bytes[44 + at] = 128 + 40 * Math.sin((2 * Math.PI * tone * at) / rate)
  }
  return new Uint8Array(bytes)
}
