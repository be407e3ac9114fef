import { chooseImg } from '@/common/pictures/source'
import { requestPermissions } from '@/common/device/permissions'
import type { Message } from '@/common/im'
import { chooseFiles, chooseImages, choosePlace, chooseVideo, currentPosition, type PermissionName } from '@/kit/device'
import { openPage } from '@/kit/pages'
import type { Partner } from '../conversation/partner'
import { makeMessage } from '../messages/make'
import { takesRedPackets } from '../redPackets/rules'

export interface MoreEntry {
  title: string
  icon: string
  dot?: boolean
  action(): unknown
}

const isGranted = async (name: PermissionName) => (await requestPermissions(name)) === 'granted'

/** The entries behind the composer's "+". */
export function moreEntries(partner: Partner, fromSearch: boolean, send: (message: Message) => unknown): MoreEntry[] {
  const { target, group } = partner
  const source = fromSearch ? 'search' : ''

  async function sendPictures(permission: PermissionName, how: Parameters<typeof chooseImages>[0]) {
    if (await isGranted(permission)) for (const file of await chooseImages(how)) send(makeMessage.image(target, file))
  }

  async function sendVideo() {
    const source = await chooseImg()
    const file = source && (await chooseVideo({ source, maxSeconds: 60 }))
    if (file) send(await makeMessage.video(target, file))
  }

  async function chooseLocation() {
    if (!(await isGranted('android.permission.ACCESS_FINE_LOCATION'))) return
    // Without a position the picker still opens, only not centred on the user.
    const place = await choosePlace(await currentPosition().catch(() => undefined))
    if (place) send(makeMessage.location(target, place))
  }

  async function sendFile() {
    for (const file of await chooseFiles()) send(makeMessage.file(target, file))
  }

  function sendRedBag() {
    const type = `${group ? 'group' : 'single'}${fromSearch ? 'Search' : ''}` as const
    return openPage('pages/chat/redbag/redbag', { chatUsername: target.account, type, c: group?.memberCount })
  }

  const entries: (MoreEntry | false | undefined)[] = [
    {
      title: '照片',
      icon: 'i-ri-image-fill',
      action: () => sendPictures('android.permission.READ_EXTERNAL_STORAGE', { source: 'album', count: 9 }),
    },
    {
      title: '拍照',
      icon: 'i-ri-camera-fill',
      action: () => sendPictures('android.permission.CAMERA', { source: 'camera', count: 1 }),
    },
    { title: '小视频', icon: 'i-ri-vidicon-fill', action: sendVideo },
    { title: '定位', icon: 'i-ri-map-pin-2-fill', action: chooseLocation },
    takesRedPackets(target) && { title: '红包', icon: 'i-ri-red-packet-fill', action: sendRedBag },
    { title: '文件', icon: 'i-ri-folder-3-fill', action: sendFile },
    { title: '我的收藏', icon: 'i-ri-star-fill', action: () => openPage('pages/chat/collect/collect') },
    group && { title: '群设置', icon: 'i-ri-settings-3-fill', dot: group.isShowDot, action: partner.openSettings },
    group && {
      title: '接龙',
      icon: 'i-ri-list-ordered-2',
      action: () => openPage('pages/chat/groupChat/long', { gid: target.account, source }),
    },
    group && {
      title: '投票',
      icon: 'i-ri-bar-chart-2-fill',
      action: () => openPage('pages/chat/groupChat/voteMain', { gid: target.account, source }),
    },
  ]
  return entries.filter(entry => !!entry)
}
