import { onScopeDispose, shallowReactive, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { colors } from './colors'
import { shown } from './dialogs'
import { installed } from './native'
import { isOnTop } from './pageLayers'
import { ownPage, topPage, type Page } from './pages'

type Background = MaybeRefOrGetter<string | undefined>
const darkBackgrounds = shallowReactive(new Map<Page | undefined, Background>())

/** Light text in the status bar while this page is on top. `background` is the dark colour behind it; undefined: none. */
export function useLightStatusBar(background: Background) {
  const page = ownPage()!
  const entry = () => toValue(background)
  darkBackgrounds.set(page, entry)
  // A page that is mounted anew may have set its next entry by now.
  onScopeDispose(() => darkBackgrounds.get(page) === entry && darkBackgrounds.delete(page))
}

async function show(darkBackground: string | undefined) {
  // A browser derives the text's colour from the bar's.
  document.querySelector('meta[name=theme-color]')?.setAttribute('content', darkBackground ?? colors.paper)
  if (!installed) return
  const { SystemBars, SystemBarsStyle, SystemBarType } = await import('@capacitor/core')
  // An older Android phone keeps the app below its status bar, which then stays white.
  const isBeneath = parseFloat(getComputedStyle(document.documentElement).getPropertyValue('--status-bar')) > 0
  const style = darkBackground && isBeneath ? SystemBarsStyle.Dark : SystemBarsStyle.Light
  await SystemBars.setStyle({ style, bar: SystemBarType.StatusBar })
}

/** Makes the status bar follow what is on top. The app starts with dark text: see `capacitor.config.ts`. */
export const watchStatusBar = () =>
  watch(
    () =>
      shown.views.some(view => view.isDark && isOnTop(view)) ? 'black' : toValue(darkBackgrounds.get(topPage.value)),
    show,
  )
