import { computed, reactive, ref, toRefs } from 'vue'
import { useCode } from '@/common/account/verification'
import { useKeptForm } from '@/common/data/keptForm'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { twoDigits } from '@/common/format/numbers'
import { useNotice } from '@/common/navigation/notice'
import { accepted, request } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import type { Registration } from '../api'

/** In the order in which they are checked. */
const requiredFields: [field: keyof Registration, missing: string][] = [
  ['name', '请输入学员姓名'],
  ['idcard', '请输入学员身份证'],
  ['mobile', '请输入学员手机号'],
  ['mobile_code', '请输入验证码'],
  ['urgent_name', '请输入紧急联系人姓名'],
  ['urgent_mobile', '请输入紧急联系人电话'],
]

export function useRegistration() {
  const page = usePage()
  const notice = useNotice()
  const form = reactive<Registration>({
    name: '',
    idcard: '',
    mobile: '',
    mobile_code: '',
    urgent_name: '',
    urgent_mobile: '',
  })

  const home = useRecord(() => request('interest_classes/home', { ics_token: '' }), { once: true })
  const relations = computed(() => home.data?.urgent_relation ?? [])
  const relationIndex = ref(0)
  // The phone may end the app behind the one that shows the code.
  const { idcard: _, mobile_code: __, ...kept } = toRefs(form)
  useKeptForm(reactive({ ...kept, relationIndex }))

  const { seconds, send } = useCode('common', { countsFromReply: true })
  const codeLabel = computed(() => (seconds.value ? `${twoDigits(seconds.value)}s` : '获取验证码'))
  async function sendCode() {
    if (seconds.value) return
    if (!form.mobile) return toast('请先输入手机号')
    if (form.mobile.length < 11) return toast('请输入正确手机号')
    await send(form.mobile).finally(loading())
  }

  /** Undefined if the relations still can't be had. */
  async function chosenRelation() {
    if (!relations.value.length) await home.load().finally(loading('加载中', false))
    return relations.value[relationIndex.value]
  }

  const { submit: register, busy } = useSubmit(
    async () => {
      const empty = requiredFields.find(([field]) => !form[field])
      if (empty) return toast(empty[1])
      const relation = await chosenRelation()
      if (page.isClosed) return
      if (!relation) return toast('“与本人关系”没有加载出来，请稍后重试')
      const fields = { ...form, urgent_relation: relation.key }
      await accepted(request('interest_classes/register', fields).finally(loading('加载中', false)))
      await notice({ title: '提示', content: '注册成功' })
      await page.close()
    },
    { lost: '注册失败', input: () => form },
  )

  return { form, relations, relationIndex, seconds, codeLabel, sendCode, register, busy }
}
