import { reactive } from 'vue'
import { settings } from '@/config/settings'
import { phone } from '@/kit/native'
import { fontPercent } from '@/kit/screen'

/** What the whole app looks at. */
export const app = reactive({
  url: settings.api,
  chatPrefix: settings.im.prefix,
  appid: settings.wechatApp,
  platform: phone.platform,
  fileUrl: settings.files,
  fontPercent,
  statusBarHeight: phone.statusBarHeight,
  /** Where the draggable button of the local shops starts. */
  movableX: innerWidth * (1 - 150 / 750),
  movableY: innerHeight - innerWidth * (150 / 750),
})

/** The full address of a picture on the file CDN; a full one stays. */
export const imgUrl = (path: string) => (/^(https?:|blob:|data:|\/static\/)/.test(path) ? path : settings.files + path)
