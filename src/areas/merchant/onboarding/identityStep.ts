/*
 * Runs the second onboarding step, where the holder's identity is either typed in with two card
 * pictures or picked from the people in the configuration. The mode decides which half counts:
 * readIdentity turns it into one Identity or into the text of the first problem. On submit the
 * pictures are finished first, then the identity is read and checked with the key from step 1, and
 * the key of the reply travels on to step 3.
 */
import { computed, reactive, ref } from 'vue'
import type { PictureSource } from '@/common/pictures/source'
import { useSubmit } from '@/common/data/submit'
import { useLeave } from '@/common/navigation/leave'
import { useSinglePicture } from '@/common/pictures/single'
import { pickPictures } from '@/common/pictures/upload'
import { loading, toast } from '@/kit/dialogs'
import type { Identity } from './api'
import { isIdNumber } from './idNumber'
import { checkStep, useStep } from './step'

const noRecords = '没有可用信息，请填写新数据'

/** Step 2: the holder's identity, typed in or taken from an earlier application. */
export function useIdentityStep(askSource: () => Promise<PictureSource | undefined>) {
  const mode = ref<Identity['sp_source']>(1)
  const form = reactive({ sp_name: '', sp_card_id: '' })
  const pick = () => pickPictures({ compressed: true }, askSource)
  const front = useSinglePicture({ pick, blocks: true })
  const back = useSinglePicture({ pick, blocks: true })
  const wantedPerson = ref<number>()

  const step = useStep({
    needsConfig: true,
    fill({ sp_source, sp_id, sp_name, sp_card_id, sp_card_positive, sp_card_reverse }) {
      // Any source but 2, a missing one included, is treated as typed in.
      mode.value = sp_source === 2 ? 2 : 1
      // Returns early, so the typed fields and both pictures stay blank for a person taken from
      // the list.
      if (mode.value === 2) return void (wantedPerson.value = sp_id)
      Object.assign(form, { sp_name: sp_name ?? '', sp_card_id: sp_card_id ?? '' })
      front.reset(sp_card_positive)
      back.reset(sp_card_reverse)
    },
  })

  const people = computed(() =>
    (step.config.data?.personal_list ?? []).map(({ sp_id, sp_name }) => ({ value: sp_id, text: sp_name })),
  )
  // Falls back to the first person when the wanted id is unset or not in the list: with ids 7 and
  // 9, a wanted 8 gives 7. It is undefined only when the list is empty.
  const person = computed({
    get: () => (people.value.find(({ value }) => value === wantedPerson.value) ?? people.value[0])?.value,
    set: id => (wantedPerson.value = id),
  })

  async function setMode(chosen: Identity['sp_source']) {
    mode.value = chosen
    if (chosen === 1) return
    // A modification does not load the configuration on creation, so it may still be absent here.
    if (!step.config.data) await step.config.load()
    // The mode is compared again because the user may have switched back to typing during the
    // load.
    if (mode.value === 2 && !people.value.length) toast(noRecords)
  }

  /** The identity to send, or what is wrong with it. */
  function readIdentity(): Identity | string {
    if (mode.value === 2) return person.value === undefined ? noRecords : { sp_source: 2, sp_id: person.value }
    if (!form.sp_name) return '请输入姓名'
    if (!form.sp_card_id) return '请输入证件号码'
    if (!isIdNumber(form.sp_card_id)) return '请输入18位身份证号码'
    if (!front.url) return '请上传证件正面照'
    if (!back.url) return '请上传证件反面照'
    return { sp_source: 1, ...form, sp_card_positive: front.url, sp_card_reverse: back.url }
  }

  const { leave } = useLeave()
  const { submit } = useSubmit(
    async () => {
      // Must come before readIdentity, which takes the urls of both pictures. A listed person
      // needs no pictures, so nothing is awaited then.
      if (mode.value === 1) await Promise.all([front.finish(), back.finish()])
      const identity = readIdentity()
      if (typeof identity === 'string') return toast(identity)
      const key = await checkStep({ check_key: step.key, step: 2, ...identity }).finally(loading())
      await leave('pages/business/creatShop/step3', { key, ...step.query })
    },
    { input: () => [form, front.tile, back.tile] },
  )

  return { step, mode, setMode, form, front, back, people, person, submit }
}
