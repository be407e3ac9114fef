import { requestPermissions } from '@/common/device/permissions'
import { toast } from '@/kit/dialogs'
import { phone } from '@/kit/native'

/** An entry of the phone's contacts. */
export interface Contact {
  name?: string
  phones: string[]
}
declare module '@/kit/native' {
  interface Asks {
    contact: { reply: Contact | undefined }
  }
}

/** Undefined if nobody was picked or the contacts aren't accessible. */
export async function pickContact(): Promise<Contact | undefined> {
  try {
    if ((await requestPermissions('android.permission.READ_CONTACTS')) === 'granted')
      return await phone.ask('contact', {})
  } catch (error) {
    console.warn(error)
    toast('无法打开通讯录，请手动填写')
  }
  return undefined
}
