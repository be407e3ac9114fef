import { reactive } from 'vue'
import { toast } from '@/kit/dialogs'
import { openPage, usePage } from '@/kit/pages'
import { recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { SpecName } from '../api'
import type { Inventory, SpecTitles } from '../handover'
import { parseJson } from '../jsonText'
import { isInventory } from './pairs'

function namesOfGoods({ detail }: Inventory): SpecName[] {
  const ids = String(detail.data.g_spec_id_arr).split(',')
  return [0, 1].map(at => ({ id: ids[at] ?? '', attr_name: detail.spec_id_arr?.[at]?.attr_name ?? '' }))
}

function namesOfLastPass(specName: string | undefined): SpecName[] {
  const last = parseJson<{ spectitle: SpecTitles }>(specName, recordWith({ spectitle: recordWith() }))?.spectitle
  return [
    { id: last?.spcname_id ?? '', attr_name: last?.spcname ?? '' },
    { id: last?.spcnameval_id ?? '', attr_name: last?.spcnameval ?? '' },
  ]
}

/** The first step of the older SKU flow: the names of the two specs. */
export function useNamesStep() {
  const { query } = usePage<'pages/business/goodsManage/SpecificationsName'>()
  const inventory = storage.get('hasSku') === true ? storage.get('inventory', isInventory) : undefined
  if (!inventory) storage.remove('inventory', 'invents', 'goods_sku', 'arrShow', 'arrSku', 'sku')
  const names = reactive(inventory ? namesOfGoods(inventory) : namesOfLastPass(query.specName))

  function next() {
    const [first, second] = names
    if (!first?.attr_name || !second?.attr_name) return toast('请先选择规格', { ms: 1000 })
    if (first.attr_name === second.attr_name) return toast('规格名称不能一致', { ms: 1000 })
    // Stored for each visit, since the next step removes it.
    if (inventory) storage.set('invents', inventory)
    void openPage('pages/business/goodsManage/Specifications', {
      spcname: first.attr_name,
      spcnameval: second.attr_name,
      spcname_id: first.id,
      spcnameval_id: second.id,
    })
  }
  return { names, next }
}
