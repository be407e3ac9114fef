import { reactive, ref } from 'vue'
import { useKeptForm } from '@/common/data/keptForm'
import { useSubmit } from '@/common/data/submit'
import { modal, toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { usePage } from '@/kit/pages'
import { useHandBack } from '../answer'
import type { SpecName, SpecValue } from '../api'
import { builderChecks, firstFault } from '../combinations/checks'
import { combine, keepEntries, keyOf, rowOf, type Combination } from '../combinations/rows'
import { restoreBuilder, storeBuilder, type ChosenSpec } from './builderStorage'
import { builderUpload, useRowPictures } from './rowPictures'
import { combinationOf, isStructureLocked, skuRowOf } from './skuRows'
import { hasId } from './values'

export const maxSpecs = 2
const maxRows = 50

/** Makes a row for each value of one spec, or for each pair of two, and hands the priced rows to the editor. */
export function useSkuBuilder() {
  const page = usePage()
  const isLocked = isStructureLocked()
  const restored = restoreBuilder()
  const specs = ref(restored.specs)
  const specList = ref(restored.rows.map(row => combinationOf(row, row.sku_goods_img)))
  useKeptForm(reactive({ specs, specList }))
  const pictures = useRowPictures(specList, builderUpload)

  function setRows(rows: Combination[]) {
    if (rows.length > maxRows) toast('规格值数量超过限制')
    else specList.value = rows
  }
  /** A combination that was there before keeps what was entered. */
  const specComputed = () => setRows(keepEntries(combine(specs.value.map(({ values }) => values)), specList.value))

  function addSpec(spec: SpecName) {
    if (specs.value.length >= maxSpecs) return
    const chosen = specs.value.map(other => other.spec)
    if (hasId(chosen, spec.id)) return toast('请勿选择相同规格')
    specs.value.push({ spec, values: [] })
  }

  async function removeSpec(chosen: ChosenSpec) {
    if (!(await modal({ title: '提示', content: '确认删除此规格吗' }))) return
    specs.value = specs.value.filter(other => other !== chosen)
    specComputed()
  }

  function addValue({ values }: ChosenSpec, value: SpecValue) {
    if (hasId(values, value.id)) return toast('请勿选择重复规格值')
    values.push(value)
    if (specs.value.length > 1) specComputed()
    else setRows([...specList.value, rowOf([value])])
  }

  function removeValue(chosen: ChosenSpec, value: SpecValue) {
    chosen.values = chosen.values.filter(other => other !== value)
    if (specs.value.length > 1) specComputed()
    else specList.value = specList.value.filter(({ key }) => key !== keyOf([value.id]))
  }

  function firstRefusal() {
    if (!specs.value.length) return '请选择规格'
    // The rows of one spec stay until the second has a value.
    const isOutdated = !isLocked && specList.value.some(({ valueIds }) => valueIds.length !== specs.value.length)
    if (!specList.value.length || isOutdated) return '请选择规格值'
    return firstFault(specList.value, builderChecks)?.message
  }

  const deliver = useHandBack()
  async function handBack() {
    await pictures.finish()
    if (page.isClosed) return
    const refusal = firstRefusal()
    if (refusal) return toast(refusal)

    const submitSku = specList.value.map(row => ({ ...skuRowOf(row), sku_goods_img: row.pictureKey }))
    const keys = submitSku.map(row => row.sku_goods_img)
    await deliver(() => {
      publish('specIdArr', { specIdArr: specs.value.map(({ spec }) => spec.id) })
      publish('submitSku', { submitSku, before: restored.rows })
      publish('goods_img', keys)
      storeBuilder(specs.value, submitSku)
    })
  }
  const { submit: save, busy } = useSubmit(handBack, { input: () => [specs.value, specList.value] })

  return { isLocked, specs, specList, pictures, addSpec, removeSpec, addValue, removeValue, save, busy }
}
