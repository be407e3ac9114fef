import { computed, ref, watch } from 'vue'
import { requestPermissions } from '@/common/device/permissions'
import { chooseFiles } from '@/kit/device'
import { toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import type { Broadcast } from './broadcast'

/** What only the console does: the camera with its checks, music, and a change to the screen. */
export function useCamera(broadcast: Broadcast) {
  const page = usePage()
  const { setup, pusher } = broadcast
  const authPop = ref(false)

  const hasPermissions = async () =>
    (await requestPermissions('android.permission.CAMERA')) === 'granted' &&
    (await requestPermissions('android.permission.RECORD_AUDIO')) === 'granted'

  async function initPusher() {
    if (await hasPermissions()) await pusher.startPreview()
  }

  /** Before the live the camera is off under another page and behind another app. */
  let isInterrupted = false
  watch(
    () => page.shown,
    isShown => {
      if (isShown && isInterrupted) void pusher.startPreview()
      isInterrupted = !isShown && !broadcast.isStart && pusher.state.isPreviewing
      if (isInterrupted) pusher.stopPreview()
    },
  )

  function refuse(text: string) {
    toast(text)
    return false
  }
  async function mayStart() {
    if (!broadcast.isConnected) return refuse('无法连接到网路，请检查网络连接')
    if (!setup.roomInfo) return refuse('网络异常，请稍后再试')
    authPop.value = !setup.roomInfo.is_start_auth
    if (authPop.value || !setup.requireVerified()) return false
    if (!setup.live_cover_url) return refuse('你还未添加封面图哦')
    if (!(await hasPermissions())) return false
    return pusher.state.isPreviewing || (await pusher.startPreview()) || refuse('无法打开摄像头，请检查权限后重试')
  }

  async function choosePlayBgm() {
    if (pusher.state.isPlayBgm) return pusher.stopBgm()
    const [file] = await chooseFiles({ accept: 'audio/*' })
    if (!file || !broadcast.isStart) return
    if (!/\.(mp3|MP3)$/.test(file.name)) return toast('请选择MP3格式的音乐')
    await pusher.playBgm(file.path).catch(() => toast('无法播放该音乐'))
  }

  async function screenPush() {
    if (pusher.state.isScreen) await pusher.stopScreen()
    // The music's switch is hidden while the screen is shared.
    else if (await pusher.startScreen()) pusher.stopBgm()
  }

  const entries = computed(() => {
    const { isScreen, isPlayBgm } = pusher.state
    const hasMusic = broadcast.isStart && !isScreen
    return {
      flip: !isScreen && { text: '翻转', icon: 'i-ri-camera-switch-line', run: pusher.switchCamera },
      music: hasMusic && { text: isPlayBgm ? '停止音乐' : '背景音乐', icon: 'i-ri-music-2-line', run: choosePlayBgm },
      screen: broadcast.isStart && {
        text: isScreen ? '停止共享' : '共享屏幕',
        icon: 'i-ri-cast-line',
        run: screenPush,
      },
    }
  })

  return { authPop, initPusher, mayStart, entries }
}
