import { reactive, ref } from 'vue'
import { emptyReceiver, type Receiver } from '@/common/address/receiver'
import { useSubmit } from '@/common/data/submit'
import { request, Unanswered } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { useAccountField } from './account'
import type { Id } from './api'

function receiverFault({ name, phone, addressName, addressDetail }: Receiver) {
  if (!name.trim()) return '请输入收件人姓名'
  if (!phone) return '请输入联系电话'
  if (!addressName) return '请选择所在区域'
  if (!addressDetail.trim()) return '请输入详细地址'
}

/** The application form up to its filing. From `onFiled` on the application exists, unpaid. */
export function useApplicationForm(onFiled: (id: Id) => unknown) {
  const page = usePage<'pages/tools/partner/apply'>()
  const needsReceiver = page.query.type === 'goods'
  const partner = useAccountField('业务合伙人')
  const assistant = useAccountField('服务助教')
  const receiver = ref(emptyReceiver())
  const isConfirming = ref(false)

  const { submit: check, busy: isChecking } = useSubmit(async () => {
    await Promise.all([partner.resolve(), assistant.resolve()])
    const fault = partner.fault ?? assistant.fault ?? (needsReceiver ? receiverFault(receiver.value) : undefined)
    if (fault) toast(fault)
    else isConfirming.value = true
  })

  const { submit: file } = useSubmit(
    async () => {
      if (!isConfirming.value) return // a second tap, while the dialog fades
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
      const reply = await request('partner_apply/infoSubmit', application, { movesMoney: true }).finally(loading())
      if (reply.code !== 200) return toast(reply.msg)
      if (!reply.data?.id) throw new Unanswered('failed')
      isConfirming.value = false
      onFiled(reply.data.id)
    },
    {
      // The list shows whether the application has arrived.
      onLost() {
        isConfirming.value = false
        return page.open('pages/tools/partner/list')
      },
    },
  )

  return reactive({ partner, assistant, needsReceiver, receiver, isChecking, isConfirming, check, file })
}
