import { phone } from '@/kit/native'

declare module '@/kit/native' {
  interface Asks {
    /**
     * Downloads a package and hands it to the system's installer, which accepts only one that the app's maker signed.
     * Tells from 0 to 1 how far the download is. True: it is installed.
     */
    install: { send: { url: string; onProgress: (part: number) => void }; reply: boolean }
  }
}

/** A newer version of the app, as the host offers it. */
export interface UpdatePackage {
  newversion: string
  /** What is new, line by line. */
  content: string[]
  /** Where the package lies; for an iPhone the page of ours that tells how to get it. */
  package_file: string
  /** Set: the old version may no longer be used. */
  enforce: unknown
}

export async function installPackage(url: string, onProgress: (part: number) => void): Promise<boolean> {
  if (!/^https:\/\//i.test(url)) return false
  return phone.ask('install', { url, onProgress }).catch(() => false)
}
