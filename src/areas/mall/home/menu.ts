import { requireLogin } from '@/config/session'
import { settings } from '@/config/settings'
import { openMiniProgram } from '@/kit/device'
import { modal } from '@/kit/dialogs'
import { openAddress, openPage } from '@/kit/pages'
import type { MenuEntry } from './api'

/** Restricted entries: part of the address, and the key that hides it. Guests must log in first. */
const guarded = [
  ['/pages/rereda/index', 'social_group'],
  ['/pages/book/index', 'book'],
  ['/pages/spread/enter', 'activity'],
  ['/pages/template/school/school', 'sdxy'],
  ['/pages/cbean/cbeanNew/index', 'share_stat'],
] as const
const keyOf = (path: string) => guarded.find(([part]) => path.includes(part))?.[1]

export const visibleEntries = (menu: MenuEntry[], hidden: string[]) =>
  menu.filter(({ path }) => {
    const key = keyOf(path)
    return !key || !hidden.includes(key)
  })

export async function openEntry(path: string, loggedIn: boolean) {
  if (keyOf(path) && !(await requireLogin(loggedIn))) return
  if (path === 'ticket') return openPage('pages/report/ticket', { id: '', type: 'activity' })
  if (path !== 'freeHome') return openAddress(path.replace('/pagesActivity/form/form', '/pages/form/form'))
  await openMiniProgram(settings.welfareProgram).catch(() =>
    modal({ content: '未安装微信，打开小程序失败!', cancel: false }),
  )
}
