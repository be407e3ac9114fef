import type { PermissionName } from '@/kit/device'

const place = ['位置权限说明', '需要授权澄岫视界位置权限，以正常使用定位、附近、查询功能等功能。'] as const
/** Why the app asks for each permission. The native projects repeat these permissions and texts. */
export const reasons: Record<PermissionName, readonly [title: string, body: string]> = {
  'android.permission.CAMERA': ['相机权限说明', '需要授权澄岫视界相机权限，以正常使用拍照、扫一扫、直播等功能。'],
  'android.permission.READ_EXTERNAL_STORAGE': [
    '存储权限说明',
    '需要授权澄岫视界存储权限，以正常选择照片、视频等功能。',
  ],
  'android.permission.WRITE_EXTERNAL_STORAGE': [
    '存储权限说明',
    '需要授权澄岫视界存储权限，以正常保存照片、视频等功能。',
  ],
  'android.permission.ACCESS_COARSE_LOCATION': place,
  'android.permission.ACCESS_FINE_LOCATION': place,
  'android.permission.READ_CONTACTS': [
    '通讯录权限说明',
    '需要授权澄岫视界通讯录权限，以正常从通讯录添加收货人信息、通讯录导入手机号。',
  ],
  'android.permission.WRITE_CONTACTS': ['通讯录权限说明', '需要授权澄岫视界通讯录权限，以正常添加通讯录。'],
  'android.permission.RECORD_AUDIO': ['麦克风权限说明', '需要授权澄岫视界麦克风权限，以正常使用语音消息、直播等功能。'],
  'android.permission.CALL_PHONE': ['拨打电话权限说明', '需要授权澄岫视界电话权限，以正常使用快捷拨打电话功能。'],
}
