import { callNumber } from '@/kit/device'
import { requestPermissions } from './permissions'

/** Asks for the permission, then dials. */
export async function callPhone(number: string) {
  if ((await requestPermissions('android.permission.CALL_PHONE')) === 'granted') await callNumber(number)
}
