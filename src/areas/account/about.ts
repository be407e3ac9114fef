import type { UpdatePackage } from '@/common/app/update'
import { request, type PageOf } from '@/config/request'
import { settings } from '@/config/settings'
import { phone } from '@/kit/native'

declare module '@/config/request' {
  interface Api {
    /** `type` 1: articles for the "about" page. */
    'article/getArticleList': {
      send: { type: 1; page_size: number; page: number }
      reply: PageOf<{ id: number; title: string; mark?: string }>
    }
    /** `version` is sent without its dots. */
    'Version/getVersion': {
      send: { version: string; app_type: 1; platform: string }
      reply: { is_update: boolean; update_package: UpdatePackage | null }
    }
  }
}

export const askVersion = () =>
  request('Version/getVersion', {
    version: settings.version.replaceAll('.', ''),
    app_type: 1,
    platform: phone.platform,
  })
