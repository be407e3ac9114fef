import { reactive } from 'vue'
import { request } from '@/config/request'
import { isText, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface Stored {
    /** How the host wants the home tab to look, as it told last. */
    homeLook: { theme: string; picture: string }
  }
}

const arrives = (src: string) =>
  new Promise<boolean>(done =>
    Object.assign(new Image(), { onload: () => done(true), onerror: () => done(false), src }),
  )

/** The theme, and the picture that greets once after the app's start. */
export function useHomeTheme() {
  const known = storage.get('homeLook', recordWith({ theme: isText, picture: isText })) ?? { theme: '', picture: '' }
  const greets = storage.get('guideShow')
  storage.set('guideShow', false)
  const look = reactive({
    theme: known.theme,
    picture: greets ? known.picture : '',
  })

  async function ask() {
    const began = performance.now()
    const { code, data } = await request('index/config', {}, { isReturn: 1 })
    if (code !== 200) return
    const { theme, start_ad_image } = data
    const picture = start_ad_image ?? ''
    storage.set('homeLook', { theme, picture })
    look.theme = theme
    if (!picture) look.picture = ''
    else if (greets && !known.picture) {
      const there = await arrives(picture)
      // Later it would cover a page that is already in use: then it greets at the next start.
      if (there && performance.now() - began < 1000) look.picture = picture
    }
  }
  void ask()
  return look
}
