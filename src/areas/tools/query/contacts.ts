import { reactive, ref } from 'vue'
import { useWait } from '@/common/app/timers'
import { useSubmit } from '@/common/data/submit'
import { requestPermissions } from '@/common/device/permissions'
import { addContact, lacksContacts } from '@/kit/device'
import { toast } from '@/kit/dialogs'
import type { FoundShop } from '../api'
import { firstNumber } from '../shops/shop'

async function mayWriteContacts() {
  if (await lacksContacts()) {
    toast('请在手机客户端中导出通讯录')
    return false
  }
  try {
    return (
      (await requestPermissions('android.permission.READ_CONTACTS')) === 'granted' &&
      (await requestPermissions('android.permission.WRITE_CONTACTS')) === 'granted'
    )
  } catch {
    toast('导出失败')
    return false
  }
}

/** True if the shop was written. */
const write = (shop: FoundShop) =>
  addContact(`cx-${shop.title}`, firstNumber(shop)).then(
    () => true,
    () => false,
  )

/** Writes shops into the phone's contacts: one with a toast, a batch with a progress popup. */
export function useContactExport() {
  const wait = useWait()
  const isPopupOpen = ref(false)
  /** How many of the batch's contacts are written. */
  const progressIndex = ref(0)
  const count = ref(0)

  const { submit: addOne } = useSubmit(async (shop: FoundShop) => {
    if (await mayWriteContacts()) toast((await write(shop)) ? '导出成功' : '导出失败')
  })

  const { submit: addAll } = useSubmit(async (shops: FoundShop[]) => {
    if (!(await mayWriteContacts())) return
    progressIndex.value = 0
    count.value = shops.length
    isPopupOpen.value = true
    await Promise.all(shops.map(async shop => (await write(shop)) && progressIndex.value++))
    const failures = shops.length - progressIndex.value
    if (failures) toast(`导出失败${failures}条`)
    else await wait(2000)
    isPopupOpen.value = false
  })

  return reactive({ isPopupOpen, progressIndex, count, addOne, addAll })
}
