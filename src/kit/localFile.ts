import type { LocalFile } from './device'

/** What the web view has at a local path, such as that of a `LocalFile`. */
export const blobAt = async (path: string) => (await fetch(path)).blob()

export const blobOf = async (file: File | LocalFile) => (file instanceof File ? file : blobAt(file.path))

/** Its path works until the app ends, or until `URL.revokeObjectURL`. */
export const toLocalFile = (blob: Blob, name: string): LocalFile => ({
  path: URL.createObjectURL(blob),
  name,
  size: blob.size,
  type: blob.type,
})
