/** The file that starts the app. Each build gives it another name. */
const startFile = (page: Document) => page.querySelector('script[type=module]')?.getAttribute('src')

/** This build's name. */
export const ownBuild = startFile(document)

/** Whether the host has a newer build by now. Then the files of this one may be gone. */
export async function isOutdated() {
  const reply = await fetch(location.pathname, { cache: 'no-store', signal: AbortSignal.timeout(5000) }).catch(() => {})
  const page = new DOMParser().parseFromString((await reply?.text().catch(() => '')) ?? '', 'text/html')
  // Anything else is a network's login page, or the host's error.
  return !!page.querySelector('#app') && startFile(page) !== ownBuild
}
