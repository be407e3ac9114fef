import { reactive, ref, toRef } from 'vue'
import { emptyReceiver, type Receiver } from '@/common/address/receiver'
import { useKeptForm } from '@/common/data/keptForm'
import { requireId } from '@/common/data/reply'
import { sendOnce } from '@/common/data/sendOnce'
import { useOpening, useSubmit } from '@/common/data/submit'
import { request, type Id } from '@/config/request'
import { loading, modal, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { useAccountField } from './account'
import type { NewApplication } from './api'

function receiverFault({ name, phone, addressName, addressDetail }: Receiver) {
  if (!name.trim()) return '请输入收件人姓名'
  if (!phone) return '请输入联系电话'
  if (!addressName) return '请选择所在区域'
  if (!addressDetail.trim()) return '请输入详细地址'
}

/** The application form up to its filing. `onFiled` gets the application, which is still unpaid. */
export function useApplicationForm(onFiled: (id: Id) => unknown) {
  const page = usePage<'pages/tools/partner/apply'>()
  const needsReceiver = page.query.type === 'goods'
  const partner = useAccountField('业务合伙人')
  const assistant = useAccountField('服务助教')
  const receiver = ref(emptyReceiver())
  useKeptForm(reactive({ partner: toRef(partner, 'mobile'), assistant: toRef(assistant, 'mobile'), receiver }))

  const { submit: check, busy: isChecking } = useOpening(async () => {
    await Promise.all([partner.resolve(), assistant.resolve()])
    const fault = partner.fault ?? assistant.fault ?? (needsReceiver ? receiverFault(receiver.value) : undefined)
    if (fault === undefined) void file()
    else toast(fault) // empty after a refusal without a reason
  })

  const send = sendOnce((application: NewApplication) =>
    request('partner_apply/infoSubmit', application).then(requireId),
  )
  const { submit: file } = useSubmit(
    async () => {
      const { name, phone, addressDetail, province, city, district } = receiver.value
      const application = {
        apply_mobile: partner.mobile,
        share_mobile: assistant.mobile,
        receive_name: name,
        receive_tel: phone,
        receive_address: addressDetail,
        province_id: province,
        city_id: city,
        district_id: district,
        item_key: page.query.key ?? '',
      }
      // A refusal leads back to the question.
      while (await modal({ title: '提示', content: '请确认输入信息是否正确', card: true })) {
        const { code, msg, data } = await send(application).finally(loading())
        if (code === 200) return onFiled(data.id)
        toast(msg)
      }
    },
    {
      quick: true, // it begins with a question
      input: () => needsReceiver && [partner.mobile, assistant.mobile, receiver.value],
      // The list shows whether the application has arrived.
      onLost: () => page.open('pages/tools/partner/list'),
    },
  )

  return reactive({ partner, assistant, needsReceiver, receiver, isChecking, check })
}
