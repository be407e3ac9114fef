import { computed, reactive, ref, shallowRef } from 'vue'
import { usePagedList } from '@/common/data/list'
import { useRowSubmit } from '@/common/data/rowSubmit'
import { useSubmit } from '@/common/data/submit'
import { accepted, request, type Id } from '@/config/request'
import { loading, modal, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { acceptedWithToast } from '../../accepted'
import { currentShop, withShop } from '../../current'
import { announceUpToDate, type CountedReply } from '../../paging'
import type { GoodsStatus } from '../api'
import type { ShelfGoods } from './kinds'
import type { MenuItem } from './menu'

export const tabs = { 销售中: 4, 已下架: 2, 已售馨: 6, 草稿箱: 5 } satisfies Record<string, GoodsStatus>
const fullPage = 10

/**
 * This list goes by `total`, not by the host's `last_page`: a page after all those rows is empty. Only a first page that
 * isn't full is known to be the last.
 */
function byRowCount(reply: CountedReply<ShelfGoods>, page: number): CountedReply<ShelfGoods> {
  if (!reply.data || Array.isArray(reply.data)) return reply
  const { data, total, per_page, pages_count } = reply.data
  const before = (page - 1) * (per_page || fullPage)
  const rows = page === 1 ? data.slice(0, per_page || undefined) : before >= Number(total) ? [] : data
  const last_page = page === 1 && rows.length < fullPage ? 1 : undefined
  return { ...reply, data: { data: rows, pages_count, last_page } }
}

/** The current shop's goods under one tab at a time, and what a row's menu does. */
export function useShelf() {
  const page = usePage()
  const currentindex = ref(0)
  const g_status = computed(() => Object.values(tabs)[currentindex.value]!)
  /** The row whose menu is open. */
  const openId = ref<Id>()
  const kind = () => currentShop.value!.kind.shelf

  const list = usePagedList(
    async (number): Promise<CountedReply<ShelfGoods>> => {
      if (number === 1) openId.value = undefined
      const reply = await withShop(shop => shop.kind.shelf.readPage(shop.id, g_status.value, number))
      if (number === 1 && reply.code !== 200) toast(reply.msg)
      return byRowCount(reply, number)
    },
    { clearFirst: true, silent: true, stopsAtEnd: true },
  )
  announceUpToDate(list)

  function patch(goods: ShelfGoods, changes: Partial<ShelfGoods>) {
    list.patch(goods, changes)
    if (openId.value === goods.id) openId.value = undefined
  }
  /** The tab that shows by now may be the one that the goods has moved to. */
  const dropFrom = (status: GoodsStatus, goods: ShelfGoods) =>
    status === g_status.value ? list.drop(goods) : void list.reload()

  /** The goods of the stock popup, and what is typed into it. */
  const stockTarget = shallowRef<ShelfGoods>()
  const single_val = ref('')
  /**
   * Closes the popup if nothing was typed into it, or if the list shows the typed stock already: sent, it would put back
   * what was sold since.
   */
  function closeKnownStock() {
    const row = list.rows.find(({ id }) => id === stockTarget.value?.id)
    if ([row, stockTarget.value].some(goods => goods && String(goods.stock) === single_val.value))
      stockTarget.value = undefined
  }
  const { submit: saveStock } = useSubmit(
    async () => {
      closeKnownStock()
      const [goods, stock] = [stockTarget.value, single_val.value]
      if (!goods) return
      if (!/^\d+$/.test(stock)) return toast('请输入正确的库存')
      await acceptedWithToast(kind().saveStock(goods, stock), { ms: 1000 })
      if (stockTarget.value === goods) stockTarget.value = undefined
      patch(goods, { stock })
    },
    { reread: list, rereadsRefused: false, onReread: closeKnownStock },
  )

  async function markNew(goods: ShelfGoods, isNew: boolean) {
    const fields = { goods_id: goods.id, is_new_type: isNew ? 1 : 0 } as const
    await accepted(request('goods/setNewProduct', fields, { isBusiness: 1, isReturn: 1 }))
    patch(goods, { isNew })
  }

  const actions: Record<MenuItem['action'], (goods: ShelfGoods, item: MenuItem) => unknown> = {
    async turnInventory(goods) {
      if (!goods.hasSkus) {
        single_val.value = String(goods.stock)
        stockTarget.value = goods
        return
      }
      const reading = request('goods/goodsDetails', { goods_id: goods.id }, { isBusiness: 1, isReturn: 1 })
      const data = await accepted(reading.finally(loading()))
      if (!data || !page.isOnTop) return
      storage.set('inventory', { inventory: 1, detail: data })
      await page.open('pages/business/goodsManage/SpecificationsDetail')
    },
    editFreight: ({ id }) => page.open('pages/business/storeManagement/freightTemplate', { g_id: id }),
    edit: goods => kind().edit(goods),
    async updateDraftBox(goods, { status }) {
      const from = g_status.value
      const moving = kind().move(goods, status!)
      if (kind().isOnline) {
        await accepted(moving)
      } else {
        await acceptedWithToast(moving, { ms: 1000 })
        openId.value = undefined
      }
      dropFrom(from, goods)
    },
    newproduct: goods => markNew(goods, true),
    cancelproduct: goods => markNew(goods, false),
    async removeShop(goods) {
      const from = g_status.value
      await accepted(kind().remove(goods))
      dropFrom(from, goods)
    },
  }

  const act = useRowSubmit(
    async (goods: ShelfGoods, item: MenuItem) => {
      const question = (kind().isOnline || item.action !== 'updateDraftBox') && item.question
      if (!question || (await modal({ content: question, subject: goods.title })))
        await actions[item.action](goods, item)
    },
    () => list,
    { rereadsRefused: false },
  )

  return reactive({ currentindex, g_status, list, openId, act, stockTarget, single_val, saveStock })
}
