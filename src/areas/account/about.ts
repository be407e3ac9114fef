import { request } from '@/config/request'
import { settings } from '@/config/settings'
import { phone } from '@/kit/native'

export const askVersion = () =>
  request('Version/getVersion', {
    version: settings.version.replaceAll('.', ''),
    app_type: 1,
    platform: phone.platform,
  })
