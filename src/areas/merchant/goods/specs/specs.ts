import { computed, reactive, ref } from 'vue'
import { useKeptForm } from '@/common/data/keptForm'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { accepted, request } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { isText, isTextOrNumber, listOf, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { ShopId } from '../../api'
import { useAnswer } from '../answer'
import { firstFault, onlineChecks } from '../combinations/checks'
import { entriesOf, keepEntries, type Combination, type Entries } from '../combinations/rows'
import type { GeneratedSpecs } from '../editor/api'
import { checkValues, newSpec, restoreSpecs, toSpecString, type Spec } from './specList'

/** The specs of the online editor's goods, and the combinations that the host makes of their values. */
export function useSpecs(shop_id: ShopId) {
  const answer = useAnswer()
  const specList = ref<Spec[]>([])
  const active = computed(() => specList.value.filter(spec => spec.isActive))
  const combinations = ref<Combination[]>([])
  const spec_str = ref('')
  /** The sheet for prices, stocks and photos. */
  const spcesPop = ref(false)
  const restore = useKeptForm(reactive({ specList, combinations, spec_str, spcesPop }))

  const generate = (text: string) =>
    request('goods/genSpec', { shop_id, spec_str: text }, { isBusiness: 1, isReturn: 1 })
  function take(generated: GeneratedSpecs, before: (Entries & Pick<Combination, 'key'>)[]) {
    const rows = generated.spec_group_arr.map(({ key, name }) => ({ key, title: name, valueIds: [], ...entriesOf() }))
    combinations.value = keepEntries(rows, before)
    spec_str.value = generated.spec_str
  }

  const stored = storage.get('addGoodsSpecsList', listOf(recordWith({ key: isTextOrNumber }))) ?? []
  const storedEntries = stored.map(({ key, price, partner_price, stock, thumb }) => ({
    key,
    ...entriesOf({ price, memberPrice: partner_price, stock, picture: thumb }),
  }))

  // Without the editor's combinations the page doesn't open: building anew would drop every price.
  const record = useRecord(
    async () => {
      const config = await request('goods/config', { shop_id }, { isBusiness: 1 }).finally(loading())
      if (config.code !== 200) return { ...config, data: false }
      if (!stored.length) {
        specList.value = config.data.spec_list.map(newSpec)
        restore()
        return { ...config, data: true }
      }
      const restored = await generate(storage.get('addGoodsSpecsStr', isText) ?? '')
      if (restored.code === 200) {
        specList.value = restoreSpecs(config.data.spec_list, restored.data)
        take(restored.data, storedEntries)
        restore()
      }
      return { ...restored, data: true }
    },
    { once: true },
  )

  async function generateRows() {
    const problem = checkValues(active.value)
    if (problem) return toast(problem)
    const data = await accepted(generate(toSpecString(active.value)).finally(loading()))
    take(data, combinations.value)
    spcesPop.value = true
  }
  const { submit: build } = useSubmit(generateRows, {
    input: () => record.data && [specList.value, combinations.value],
  })

  function finish() {
    const fault = firstFault(combinations.value, onlineChecks)
    if (fault) return toast(fault.message)
    const spec_list = combinations.value.map(({ key, price, memberPrice, stock, picture }) => ({
      key,
      price,
      partner_price: memberPrice,
      stock,
      thumb: picture,
    }))
    void answer('goodsSpecs', { spec_str: spec_str.value, spec_list })
  }

  return { record, specList, active, combinations, spcesPop, build, finish }
}
