import { reactive, ref } from 'vue'
import { emptyReceiver, type Receiver } from '@/common/address/receiver'
import { watchForNewRows } from '@/common/data/newRows'
import { requireCode } from '@/common/data/reply'
import { sendOnce } from '@/common/data/sendOnce'
import { useOpening, useSubmit } from '@/common/data/submit'
import { request, Unanswered, type Id } from '@/config/request'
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

interface Exits {
  /** The application exists now, unpaid. */
  onFiled: (id: Id) => unknown
  /** An earlier try has arrived although its reply didn't. The user may have paid it since. */
  onFound: (id: Id) => unknown
}

/** The application form up to its filing. */
export function useApplicationForm({ onFiled, onFound }: Exits) {
  const page = usePage<'pages/tools/partner/apply'>()
  const needsReceiver = page.query.type === 'goods'
  const partner = useAccountField('业务合伙人')
  const assistant = useAccountField('服务助教')
  const receiver = ref(emptyReceiver())

  const { submit: check, busy: isChecking } = useOpening(async () => {
    await Promise.all([partner.resolve(), assistant.resolve()])
    const fault = partner.fault ?? assistant.fault ?? (needsReceiver ? receiverFault(receiver.value) : undefined)
    if (fault) toast(fault)
    else void file()
  })

  const findNewApplication = watchForNewRows(() => request('partner_apply/index', { page: 1, keyword: '' }))
  /** The way on, once the host is known to have the application. */
  let goOn: () => unknown
  const deliver = sendOnce<{ application: NewApplication; nickname: string }>({
    async send({ application }) {
      const reply = await request('partner_apply/infoSubmit', application)
      if (reply.code === 200 && !reply.data?.id) throw new Unanswered('failed')
      goOn = () => onFiled(reply.data.id)
      return reply
    },
    async find({ nickname }) {
      const found = await findNewApplication(
        ({ apply_user, item_type }) => apply_user?.nickname === nickname && item_type === page.query.type,
      )
      if (found) goOn = () => onFound(found.id)
      return found
    },
    looksAtOnce: false,
  })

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
      while (await modal({ title: '提示', content: '请确认输入信息是否正确', card: true })) {
        const sending = deliver({ application, nickname: partner.nickname })
        const { code, msg } = requireCode(await sending.finally(loading()))
        if (code === 200) return goOn()
        toast(msg)
      }
    },
    {
      input: () => needsReceiver && [partner.mobile, assistant.mobile, receiver.value],
      // The list shows whether the application has arrived.
      onLost: () => page.open('pages/tools/partner/list'),
    },
  )

  return reactive({ partner, assistant, needsReceiver, receiver, isChecking, check })
}
