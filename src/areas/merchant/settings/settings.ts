import { computed, reactive, ref, watch } from 'vue'
import { askSource } from '@/common/app/comjs'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { useSinglePicture } from '@/common/pictures/single'
import { pickPictures } from '@/common/pictures/upload'
import { request, Unanswered } from '@/config/request'
import { modal, toast } from '@/kit/dialogs'
import { isTextOrNumber, recordWith } from '@/kit/shape'
import { networkErrorText } from '@/kit/unanswered'
import { currentShop, withShop } from '../current'
import { onlineShop } from '../kinds'
import type { ShopSettings } from './api'

const hoursSeparator = ' - '
const question = { title: '提示', content: '一个月之内修改一次,是否确定要修改名称', cancel: '再想想', ok: '确定修改' }

export function useShopSettings() {
  const record = useRecord(
    () => withShop(({ id, kind }) => request('shop/shopId', { shop_id: id, shop_type: kind.type }, { isBusiness: 1 })),
    { once: true, silent: true, shape: recordWith({ shop_id: isTextOrNumber }) },
  )
  const kind = computed(() => currentShop.value?.kind ?? onlineShop)

  const isEditing = ref(false)
  const shopInfo = reactive<Omit<ShopSettings, 'dtl_opentime'>>({
    shop_id: '',
    dtl_industry: '',
    dtl_address: '',
    dtl_contact_name: '',
    dtl_tell: '',
    shop_lan: '',
    shop_lat: '',
  })
  const hours = reactive({ startvalue: '', endvalue: '' })
  const name = ref('')
  /** The name that the host has. */
  let savedName = ''
  /** Why the name in the field isn't the host's. */
  const nameRefusal = ref('')
  const icon = useSinglePicture({
    pick: () => pickPictures({ compressed: true }, () => askSource(['拍照', '从本地相册选择'])),
    asList: true,
    base: 'second',
  })

  watch(
    () => record.data,
    loaded => {
      if (!loaded) return
      for (const field of Object.keys(shopInfo) as (keyof typeof shopInfo)[])
        Object.assign(shopInfo, { [field]: loaded[field] ?? '' })
      const [startvalue = '', endvalue = ''] = (loaded.dtl_opentime ?? '').split(hoursSeparator)
      Object.assign(hours, { startvalue, endvalue })
      icon.reset(loaded.dtl_headimage, '0')
      savedName = loaded.shop_name
      if (name.value === savedName) nameRefusal.value = ''
      if (!nameRefusal.value) name.value = savedName
    },
  )

  const saveSettings = () =>
    request(
      'shop/shopUpdate',
      {
        ...shopInfo,
        dtl_headimage: Object.fromEntries(icon.stored.map(({ key, path }) => [key, path])),
        dtl_opentime: kind.value.hasPremises ? hours.startvalue + hoursSeparator + hours.endvalue : '',
        shop_type: kind.value.type,
      },
      { isBusiness: 1, json: true },
    )

  async function saveName() {
    const fields = { id: shopInfo.shop_id, name: name.value, shop_type: kind.value.type }
    try {
      const { code, msg } = await request('shop/updateShopName', fields, { isBusiness: 1 })
      if (code !== 200) return void (nameRefusal.value = msg || '未知错误')
      savedName = fields.name
      toast(msg || '修改成功')
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      // The reload that follows clears this if the name has arrived.
      nameRefusal.value = networkErrorText
    }
  }

  /** The page's button: it starts editing, or saves the settings, then the name, and reads both again. */
  async function startOrSave() {
    if (!(await modal(question))) return
    if (!isEditing.value) return void (isEditing.value = true)
    if (!(await icon.finish())) return
    const { code, msg } = await saveSettings()
    if (code !== 200) return toast(msg)
    toast(msg || '修改成功')
    isEditing.value = false
    nameRefusal.value = ''
    if (name.value !== savedName) await saveName()
    await record.load()
  }
  const { submit: editOrSave, busy } = useSubmit(startOrSave, {
    input: () => isEditing.value && [shopInfo, hours, name.value, icon.tile],
  })

  return { record, kind, isEditing, shopInfo, hours, name, nameRefusal, icon, editOrSave, busy }
}
