import { reactive, shallowRef, toRefs } from 'vue'
import { ismobile } from '@/common/account/formats'
import { trackEdits } from '@/common/data/edits'
import { useKeptForm } from '@/common/data/keptForm'
import { sendOnce } from '@/common/data/sendOnce'
import { useOpening, useSubmit } from '@/common/data/submit'
import { useFinish } from '@/common/navigation/leave'
import { accepted, request } from '@/config/request'
import { modal, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { acceptedWithToast } from '../accepted'
import { withShop } from '../current'
import type { AddressRegion, ShopAddress } from './api'
import { markChanged } from './changes'
import { detailOf, regionText } from './line'
import { readAddresses } from './read'

type Entered = Omit<ShopAddress, 'id'>

const update = (row: ShopAddress, entered: Entered) =>
  withShop(({ id: shop_id }) =>
    request(
      'shop_address/addressUpdate',
      { ...row, ...entered, address: regionText(entered) + entered.address, shop_id },
      { isBusiness: 1, json: true },
    ),
  )

const createAdder = () =>
  sendOnce((entered: Entered) =>
    withShop(({ id: shop_id }) =>
      request('shop_address/shopAddress', { ...entered, shop_id }, { isBusiness: 1, movesMoney: true }),
    ),
  )

const enteredIn = (row: ShopAddress): Entered => ({ ...row, address: detailOf(row) })
/** The place is one entry: one person's region with another's street would lead nowhere. */
const entriesOf = ({ name, phone, is_default, ...place }: Entered) => ({
  name,
  phone,
  is_default,
  place: regionText(place) + place.address,
})

/** Saves what was edited of a row, and keeps what somebody else has changed meanwhile. */
function createChanger(row: ShopAddress) {
  const merge = trackEdits(entriesOf(enteredIn(row)))
  return async (entered: Entered) => {
    const addresses = await accepted(readAddresses())
    const current = addresses.find(({ id }) => id === row.id)
    if (!current) return update(row, entered) // the host says that it is gone
    const mine = entriesOf(entered)
    const { place, ...rest } = merge(mine, entriesOf(enteredIn(current)))
    const withPlace = place === mine.place ? entered : enteredIn(current)
    return update(current, { ...withPlace, ...rest })
  }
}

/** The form of a shop's address. Without `row` it adds one. */
export function useAddressEditor(row?: ShopAddress) {
  const form = reactive({
    name: row?.name ?? '',
    phone: String(row?.phone ?? ''),
    minute_address: row ? detailOf(row) : '',
    ischecked: row?.is_default === 1,
  })
  const region = shallowRef<AddressRegion | undefined>(row)
  useKeptForm(reactive({ ...toRefs(form), region }))

  const send = row ? createChanger(row) : createAdder()
  const finish = useFinish()
  const { close } = usePage()
  function tellList() {
    storage.remove('info')
    markChanged()
  }

  async function save() {
    const { name, phone, minute_address, ischecked } = form
    if (!name) return toast('姓名不能为空')
    if (!region.value || !regionText(region.value)) return toast('所在地区不能为空')
    if (!ismobile(phone)) return toast('手机号码有误，请重填')
    const entered: Entered = { ...region.value, name, phone, address: minute_address, is_default: ischecked ? 1 : 2 }
    await acceptedWithToast(send(entered))
    tellList()
    return finish(1000)
  }

  async function destroy() {
    await accepted(withShop(({ id }) => request('shop_address/del', { id: row!.id, shop_id: id }, { isBusiness: 1 })))
    tellList()
    await close()
    return true
  }

  // One guard for both, so that an address isn't deleted while it is being saved.
  const { submit, busy } = useSubmit((action: () => Promise<unknown>) => action(), {
    once: true,
    onLost: markChanged,
    input: () => [form, region.value],
  })
  const { submit: remove } = useOpening(async () => {
    // After a refusal the question comes again, so that the deletion can be repeated.
    while (await modal('是否确定删除该地址，删除后该地址将不可恢复。')) if (await submit(destroy)) return
  })
  return { form, region, busy, save: () => submit(save), remove }
}
