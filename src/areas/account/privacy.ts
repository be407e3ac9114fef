// @unocss-include: this file contains icon class names
import type { PermissionName } from '@/kit/device'
import type { CollectedSection, CollectedRow } from './api'

declare module '@/kit/native' {
  interface Asks {
    /** The phone's advertising id, if it has one. */
    advertisingId: { reply: string | undefined }
  }
}

/** The permissions that the app uses. */
export const permissions: { title: string; text: string; icon: string; name: PermissionName }[] = [
  {
    title: '相机权限',
    text: '实现扫一扫、拍照、录视频',
    icon: 'i-ri-camera-line',
    name: 'android.permission.CAMERA',
  },
  {
    title: '存储权限',
    text: '用于图片或视频上传',
    icon: 'i-ri-folder-image-line',
    name: 'android.permission.READ_EXTERNAL_STORAGE',
  },
  {
    title: '位置信息权限',
    text: '根据您位置信息为您提供周边生活服务和查询',
    icon: 'i-ri-map-pin-line',
    name: 'android.permission.ACCESS_FINE_LOCATION',
  },
  {
    title: '通讯录权限',
    text: '方便填写信息时获取您的联系人信息、以及导入联系方式到通讯录',
    icon: 'i-ri-contacts-book-line',
    name: 'android.permission.READ_CONTACTS',
  },
  {
    title: '麦克风权限',
    text: '用户录制有声视频或使用直播服务',
    icon: 'i-ri-mic-line',
    name: 'android.permission.RECORD_AUDIO',
  },
  {
    title: '电话权限',
    text: '用户拨打电话服务',
    icon: 'i-ri-phone-line',
    name: 'android.permission.CALL_PHONE',
  },
]

/** Adapts the host's list to this phone: no location data without that permission, and a masked device id. */
export const adaptToDevice = (
  list: CollectedSection[],
  { located, device = '' }: { located: boolean; device?: string },
) =>
  list.map(({ title, content }) => ({
    title,
    content: content.map((row, at): CollectedRow => {
      if (title === '位置信息' && !located && at === 2) return { ...row, value: '用户提供，已收集0条' }
      if (title === '位置信息' && !located && at === 3) return { ...row, value: '暂无', jump_key: '' }
      if (title === '唯一设备标识' && at === 3) return { ...row, value: device && '*'.repeat(20) + device.slice(-4) }
      return row
    }),
  }))
