import { callNumber } from '@/kit/device'
import { requestPermissions } from './permissions'

/** Calls once the phone allows it. */
export async function callPhone(number: string) {
  if ((await requestPermissions('android.permission.CALL_PHONE')) === 'granted') await callNumber(number)
}
