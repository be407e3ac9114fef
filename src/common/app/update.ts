import { phone } from '@/kit/native'

/** A newer version of the app, as the host offers it. */
export interface UpdatePackage {
  newversion: string
  /** The release notes, line by line. */
  content: string[]
  /** The package's URL; on iOS, the address of an app page with instructions. */
  package_file: string
  /** The update is mandatory. */
  enforce: boolean
}

export async function installPackage(url: string, onProgress: (part: number) => void) {
  if (!/^https:\/\//i.test(url)) return false
  return phone.ask('install', { url, onProgress }).catch(() => false)
}
