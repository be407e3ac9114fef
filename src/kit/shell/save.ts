import { installed, phone } from '../native'

/** Saves a picture or a video to the downloads or the album. */
export async function save(path: string) {
  if (installed) return (await import('./album')).addToAlbum(path)
  const found = await fetch(path)
  if (!found.ok) throw new Error(`"${path}" isn't there`)
  const blob = await found.blob()
  const ending = blob.type.split(/[/+]/)[1] ?? 'jpg'
  const file = new File([blob], `${Date.now()}.${ending}`, { type: blob.type })
  // On iOS the album can only be reached through the share sheet.
  if (phone.platform === 'ios' && navigator.maxTouchPoints > 1 && navigator.canShare?.({ files: [file] }))
    return navigator.share({ files: [file] })
  download(file)
}

/** Puts a file into the browser's downloads. */
export function download(file: File) {
  const link = Object.assign(document.createElement('a'), { href: URL.createObjectURL(file), download: file.name })
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}
