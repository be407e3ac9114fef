import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useOpening } from '@/common/data/submit'
import { pickPictures, uploadPicture } from '@/common/pictures/upload'
import type { Id } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { firstFault, onlinePriceChecks } from '../combinations/checks'
import { entriesOf, type Combination } from '../combinations/rows'

/** The list, one combination's fields, the list with selection marks, or the fields for all selected. */
type Step = 'list' | 'single' | 'selecting' | 'batch'

/** Prices combinations one by one or several at once. New combinations lead back to the list. */
export function usePricing(combinations: () => Combination[]) {
  const spcesStatus = ref<Step>('list')
  const selectedKeys = ref(new Set<Id>())
  const selected = computed(() => combinations().filter(({ key }) => selectedKeys.value.has(key)))
  const isAllSelected = computed(() => selected.value.length === combinations().length)
  watch(combinations, () => {
    spcesStatus.value = 'list'
    select(selected.value)
  })

  const select = (rows: Combination[]) => (selectedKeys.value = new Set(rows.map(({ key }) => key)))
  const toggleAll = () => select(isAllSelected.value ? [] : combinations())

  /** What is typed, and the combinations that "保存" writes it to. */
  const draft = ref(entriesOf())
  const targets = shallowRef<Combination[]>([])

  function tapRow(row: Combination) {
    if (spcesStatus.value === 'selecting')
      return void (selectedKeys.value.delete(row.key) || selectedKeys.value.add(row.key))
    draft.value = entriesOf(row)
    targets.value = [row]
    spcesStatus.value = 'single'
  }
  function startBatch() {
    draft.value = entriesOf()
    targets.value = selected.value
    spcesStatus.value = 'batch'
  }
  const stepBack = () => (spcesStatus.value = spcesStatus.value === 'batch' ? 'selecting' : 'list')

  function save() {
    const fault = firstFault([draft.value], onlinePriceChecks)
    if (fault) return toast(fault.message)
    const { price, memberPrice, stock } = draft.value
    for (const row of targets.value) Object.assign(row, { price, memberPrice, stock })
    stepBack()
  }

  const { submit: choosePicture } = useOpening(async (row: Combination) => {
    const [file] = await pickPictures({ compressed: true })
    if (!file) return
    const { url } = await uploadPicture(file).finally(loading('上传中'))
    row.picture = url
  })

  const actions = { toggleAll, tapRow, startBatch, stepBack, save, choosePicture }
  return reactive({ spcesStatus, selectedKeys, isAllSelected, draft, targets, ...actions })
}
