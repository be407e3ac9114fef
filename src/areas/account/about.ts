import { request } from '@/config/request'
import { settings } from '@/config/settings'
import { inBrowser, phone } from '@/kit/native'

export async function askVersion() {
  const reply = await request('Version/getVersion', {
    version: settings.version.replaceAll('.', ''),
    app_type: 1,
    platform: phone.platform,
  })
  // A browser has nothing to install, and could not leave a mandatory update.
  if (inBrowser && reply.code === 200) reply.data.is_update = false
  return reply
}
