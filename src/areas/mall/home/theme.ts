import { useEventListener } from '@vueuse/core'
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

/** The theme, and the splash picture that is shown once per launch. */
export function useHomeTheme() {
  const cached = storage.get('homeLook', recordWith({ theme: isText, picture: isText })) ?? { theme: '', picture: '' }
  const showsSplash = storage.get('guideShow')
  storage.set('guideShow', false)
  const look = reactive({
    theme: cached.theme,
    picture: showsSplash ? cached.picture : '',
  })

  let isTouched = false
  useEventListener('pointerdown', () => (isTouched = true), { capture: true, once: true })

  async function fetchTheme() {
    const { code, data } = await request('index/config', {}, { isReturn: 1 })
    if (code !== 200) return
    const { theme, start_ad_image } = data
    const picture = start_ad_image ?? ''
    storage.set('homeLook', { theme, picture })
    look.theme = theme
    if (!picture) look.picture = ''
    // The picture must not cover a page already in use, so it then waits for the next launch.
    else if (showsSplash && !cached.picture && !isTouched) look.picture = picture
  }
  void fetchTheme()
  return look
}
