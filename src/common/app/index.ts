import { reactive } from 'vue'
import { settings } from '@/config/settings'
import { phone } from '@/kit/native'

/** App-wide values. */
export const app = reactive({
  url: settings.api,
  chatPrefix: settings.im.prefix,
  appid: settings.wechatApp,
  platform: phone.platform,
  fileUrl: settings.files,
  statusBarHeight: phone.statusBarHeight,
  /** The initial position of the local shops' draggable button. */
  movableX: innerWidth * (1 - 150 / 750),
  movableY: innerHeight - innerWidth * (150 / 750),
})
