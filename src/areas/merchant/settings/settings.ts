import { computed, reactive, ref, toRefs, watch } from 'vue'
import { askSource } from '@/common/pictures/source'
import { trackEdits } from '@/common/data/edits'
import { forgetKeptForm, useKeptForm } from '@/common/data/keptForm'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { useSinglePicture } from '@/common/pictures/single'
import { pickPictures } from '@/common/pictures/upload'
import { accepted, request, Unanswered, type BusinessApi } from '@/config/request'
import { modal, toast } from '@/kit/dialogs'
import { ownPage } from '@/kit/pages'
import { isTextOrNumber, recordWith } from '@/kit/shape'
import { networkErrorText } from '@/kit/unanswered'
import { currentShop, withShop } from '../current'
import { onlineShop } from '../kinds'
import type { ShopSettings } from './api'

const hoursSeparator = ' - '
const question = { title: '提示', content: '一个月之内修改一次,是否确定要修改名称', cancel: '再想想', ok: '确定修改' }

/** What the form holds of a loaded record, apart from the name. */
function entriesOf(loaded: BusinessApi['shop/shopId']['reply']) {
  const { shop_id, dtl_industry, dtl_address, dtl_contact_name, dtl_tell, shop_lan, shop_lat } = loaded
  const info = { shop_id, dtl_industry, dtl_address, dtl_contact_name, dtl_tell, shop_lan, shop_lat }
  const [startvalue = '', endvalue = ''] = (loaded.dtl_opentime ?? '').split(hoursSeparator)
  const icon: Record<string, string> = loaded.dtl_headimage ? { 0: loaded.dtl_headimage } : {}
  return { info, hours: { startvalue, endvalue }, icon }
}
type Entries = ReturnType<typeof entriesOf>

export function useShopSettings() {
  const read = () =>
    withShop(({ id, kind }) =>
      request('shop/shopId', { shop_id: id, shop_type: kind.type }, { isBusiness: 1, isReturn: 1 }),
    )
  const record = useRecord(read, { once: true, silent: true, shape: recordWith({ shop_id: isTextOrNumber }) })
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
  /** What can be chosen. It holds the shop's own hours, or confirming the picker unchanged would move them. */
  const hoursRange = computed(() => {
    const own = record.data?.dtl_opentime?.match(/\d\d:\d\d/g) ?? []
    const times = ['09:01', '21:01', ...own].toSorted()
    return { from: times[0]!, to: times.at(-1)! }
  })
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

  let merge: (typed: Entries, current: Entries) => Entries
  watch(
    () => record.data,
    loaded => {
      if (!loaded) return
      const entries = entriesOf(loaded)
      merge = trackEdits(entries)
      Object.assign(shopInfo, entries.info)
      Object.assign(hours, entries.hours)
      icon.reset(loaded.dtl_headimage, '0')
      savedName = loaded.shop_name
      if (name.value === savedName) nameRefusal.value = ''
      if (!nameRefusal.value) name.value = savedName
    },
  )

  const page = ownPage()!
  const restore = useKeptForm(reactive({ isEditing, name, ...toRefs(shopInfo), ...toRefs(hours) }))
  watch(() => record.data, restore, { once: true })

  async function saveSettings() {
    const current = await accepted(read())
    if (!current) throw new Unanswered('failed')
    const typed = { info: shopInfo, hours, icon: Object.fromEntries(icon.stored.map(({ key, path }) => [key, path])) }
    const merged = merge(typed, entriesOf(current))
    const { startvalue, endvalue } = merged.hours
    const fields = {
      ...merged.info,
      dtl_headimage: merged.icon,
      dtl_opentime: kind.value.hasPremises ? startvalue + hoursSeparator + endvalue : '',
      shop_type: kind.value.type,
    }
    return request('shop/shopUpdate', fields, { isBusiness: 1, json: true })
  }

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
    await icon.finish()
    const { code, msg } = await saveSettings()
    if (code !== 200) return toast(msg)
    toast(msg || '修改成功')
    isEditing.value = false
    nameRefusal.value = ''
    if (name.value !== savedName) await saveName()
    await record.load()
    forgetKeptForm(page)
  }
  const { submit: editOrSave, busy } = useSubmit(startOrSave, {
    input: () => isEditing.value && [shopInfo, hours, name.value, icon.tile],
  })

  return { record, kind, isEditing, shopInfo, hours, hoursRange, name, nameRefusal, icon, editOrSave, busy }
}
