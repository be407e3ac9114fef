import { ref } from 'vue'
import { toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { onShow, openPage, usePage } from '@/kit/pages'
import { isNumber, listOf, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { SpecPair } from '../api'
import { keyOf } from '../combinations/rows'
import { useHandBack } from '../answer'
import type { PairRow, SpecTitles } from '../handover'
import { isInventory, savedRows, valueIdsOf } from './pairs'
import { isStructureLocked, skuRowOf } from './skuRows'

const blankRow = (): PairRow => ({ id: '', attr_name: '', attr_value: '' })

/** The second step of the older SKU flow: for each value of the first spec, the values of the second. */
export function usePairsStep() {
  const { query } = usePage<'pages/business/goodsManage/Specifications'>()
  const isLocked = isStructureLocked()
  const goods = storage.take('invents', isInventory)?.detail
  const [spcname_id = '', spcnameval_id = ''] = goods
    ? String(goods.data.g_spec_id_arr).split(',')
    : [query.spcname_id, query.spcnameval_id]
  const spectitle: SpecTitles = {
    spcname: query.spcname ?? '',
    spcnameval: query.spcnameval ?? '',
    spcname_id,
    spcnameval_id,
  }

  const arr = ref<PairRow[]>(goods?.sku?.map(({ title, attr_value }) => ({ attr_name: title, attr_value })) ?? [])
  if (!goods && !isLocked) arr.value.push(blankRow())
  let pairs = goods?.combination_attr ?? []

  /** Pairs belong to a first value, so all rows with that value show the same ones. */
  function setPairs({ attr_name }: PairRow, chosen: SpecPair[]) {
    pairs = [...pairs.filter(pair => pair.attr_name !== attr_name), ...chosen]
    for (const row of arr.value)
      if (row.attr_name === attr_name) row.attr_value = chosen.map(pair => pair.attr_value).join('')
  }

  onShow(() => {
    const first = storage.take('specont', recordWith({ item: recordWith(), idx: isNumber }))
    if (first && arr.value[first.idx]) {
      setPairs(arr.value[first.idx]!, [])
      arr.value[first.idx] = first.item
    }
    const second = storage.take('getattrvalue', recordWith({ arr: listOf(recordWith()), idx: isNumber }))
    if (second && arr.value[second.idx]) setPairs(arr.value[second.idx]!, second.arr)
  })

  const chooseFirst = (index: number) => openPage('pages/business/goodsManage/addSpecifications', { spcname_id, index })

  function chooseSecond(index: number) {
    const { attr_name, id = '' } = arr.value[index]!
    void openPage('pages/business/goodsManage/addSpecificationsValue', {
      id: spcnameval_id,
      index,
      attr_name,
      spcname_id: id,
    })
  }

  function remove(index: number) {
    setPairs(arr.value[index]!, [])
    arr.value.splice(index, 1)
  }

  function openDetails() {
    storage.set('goods_sku', goods?.data.goods_sku ?? [])
    storage.set('specifications', pairs)
    void openPage('pages/business/goodsManage/SpecificationsDetail')
  }

  const handBack = useHandBack(() => arr.value)
  function save() {
    if (arr.value.some(row => !row.id)) return toast(`请设置${spectitle.spcname}`)
    if (arr.value.some(row => !row.attr_value)) return toast(`请设置${spectitle.spcnameval}`)
    // The pairs may have changed since the detail page was saved.
    const saved = savedRows()
    const rows = pairs.flatMap(pair => saved.find(({ key }) => key === keyOf(valueIdsOf(pair))) ?? [])
    if (rows.length < pairs.length) return toast('请设置规格明细')

    const submitSku = rows.map(skuRowOf)
    const keys = rows.map(row => row.pictureKey)
    void handBack(() => {
      publish('submitSku', { submitSku })
      publish('specIdArr', { specIdArr: [spcname_id, spcnameval_id] })
      publish('spectitle', { spectitle })
      publish('goods_img', keys)
      storage.set('arrShow', arr.value)
      storage.set('arrSku', submitSku)
    }, 2)
  }

  const add = () => arr.value.push(blankRow())
  return { isLocked, spectitle, arr, add, remove, chooseFirst, chooseSecond, openDetails, save }
}
