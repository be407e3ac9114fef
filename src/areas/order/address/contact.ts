import { requestPermissions } from '@/common/device/permissions'
import { chooseContact, type Contact } from '@/kit/device'
import { toast } from '@/kit/dialogs'

/** Undefined if nobody was picked or the contacts aren't accessible. */
export async function pickContact(): Promise<Contact | undefined> {
  try {
    if ((await requestPermissions('android.permission.READ_CONTACTS')) === 'granted') return await chooseContact()
  } catch (error) {
    console.warn(error)
    toast('无法打开通讯录，请手动填写')
  }
  return undefined
}
