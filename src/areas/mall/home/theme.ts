import { reactive } from 'vue'
import { request } from '@/config/request'
import { isText, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface Stored {
    /** The home tab's cached theme and splash picture. */
    homeLook: { theme: string; picture: string }
  }
}

const preload = (src: string) =>
  new Promise<boolean>(done =>
    Object.assign(new Image(), { onload: () => done(true), onerror: () => done(false), src }),
  )

/** The theme, and the splash picture that is shown once per launch. */
export function useHomeTheme() {
  const cached = storage.get('homeLook', recordWith({ theme: isText, picture: isText })) ?? { theme: '', picture: '' }
  const showsSplash = storage.get('guideShow')
  storage.set('guideShow', false)
  const look = reactive({
    theme: cached.theme,
    picture: showsSplash ? cached.picture : '',
  })

  async function fetchTheme() {
    const began = performance.now()
    const { code, data } = await request('index/config', {}, { isReturn: 1 })
    if (code !== 200) return
    const { theme, start_ad_image } = data
    const picture = start_ad_image ?? ''
    storage.set('homeLook', { theme, picture })
    look.theme = theme
    if (!picture) look.picture = ''
    else if (showsSplash && !cached.picture) {
      const isLoaded = await preload(picture)
      // A late picture would cover a page already in use, so it waits for the next launch.
      if (isLoaded && performance.now() - began < 1000) look.picture = picture
    }
  }
  void fetchTheme()
  return look
}
