import { phone } from '@/kit/native'
import type { PermissionName } from '@/kit/device'

/** Asks for what the phone protects, and first says why. Go on with "granted" only. */
export async function requestPermissions(
  name: PermissionName,
): Promise<'granted' | 'denied' | 'deniedCancel' | 'setting'> {
  if ((await phone.ask('permissionState', { name })) === 'authorized') return 'granted'
  const answer = await phone.ask('permission', { name })
  return answer === 'deniedAlways' ? 'deniedCancel' : answer
}
