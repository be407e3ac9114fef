import { computed, reactive, ref, shallowReactive } from 'vue'
import { useExport } from '@/common/media/spreadsheet'
import { request } from '@/config/request'
import { actionSheet, toast } from '@/kit/dialogs'
import { openPage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import type { FoundShop } from '../api'
import { firstNumber } from '../shops/shop'
import { useContactExport } from './contacts'
import { isSelectable, selectionOf, type BatchKind } from './selection'

export type Batch = ReturnType<typeof useBatch>

function askForSpreadsheet(shops: FoundShop[]) {
  const data = shops.map(shop => ({ title: shop.title, address: shop.address, tel: firstNumber(shop) }))
  return request('search_tool/exportExcel', { data }, { json: true })
}

function writeToAll(shops: FoundShop[]) {
  storage.set('sendMsgUsers', shops.map(firstNumber))
  return openPage('pages/around/sendMsg')
}

/** The batch mode of the query tool: which rows are selected, and what "确定" does with them. */
export function useBatch(rows: () => FoundShop[]) {
  const contacts = useContactExport()
  const spreadsheet = useExport(askForSpreadsheet, {
    historyKey: 'categoryExcel',
    waiting: '加载中',
    failure: '导出失败',
  })
  const kinds = [
    { kind: 'contacts', title: '导出通讯录', run: contacts.addAll },
    { kind: 'spreadsheet', title: '导出表格', run: spreadsheet.run },
    { kind: 'sms', title: '群发短信', run: writeToAll },
  ] satisfies { kind: BatchKind; title: string; run: (shops: FoundShop[]) => unknown }[]

  const isChoose = ref(false)
  const handleType = ref(0)
  const current = computed(() => kinds[handleType.value]!)
  // A set tracks each row by itself, so one tick redraws one row.
  const active = shallowReactive(new Set<FoundShop>())
  const isActive = (shop: FoundShop) => active.has(shop)
  const canSelect = (shop: FoundShop) => isChoose.value && isSelectable(shop, current.value.kind)
  const selection = computed(() => selectionOf(rows(), current.value.kind, isActive))
  const unselectAll = () => active.clear()

  async function start() {
    if (isChoose.value) return
    const chosen = await actionSheet(kinds.map(({ title }) => title))
    if (chosen === undefined) return
    handleType.value = chosen
    isChoose.value = true
  }
  function toggle(shop: FoundShop) {
    if (canSelect(shop) && !active.delete(shop)) active.add(shop)
  }
  function toggleAll() {
    const { mark, selectable } = selection.value
    if (mark === 'filled') unselectAll()
    else for (const shop of selectable) active.add(shop)
  }
  function cancel() {
    isChoose.value = false
    unselectAll()
  }
  function confirm() {
    const { selected } = selection.value
    if (selected.length) void current.value.run(selected)
    else toast('请先选择需要操作的数据')
  }

  const actions = { start, toggle, toggleAll, unselectAll, cancel, confirm }
  return reactive({ isChoose, selection, isActive, canSelect, contacts, spreadsheet, ...actions })
}
