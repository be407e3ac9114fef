import { callPhone } from '@/common/device/call'
import { request } from '@/config/request'
import { settings } from '@/config/settings'
import { modal, toast } from '@/kit/dialogs'
import { networkErrorText } from '@/kit/unanswered'

/**
 * Partner goods are sold through the service tutor: offers to call them. Resolves when the buyer dismisses the dialog.
 */
export async function sendToTutor() {
  const [tutor, service] = await Promise.all([
    request('share_stat/home', {}, { isReturn: 1 }).then(
      ({ data }) => data?.service_tutor,
      () => undefined,
    ),
    request('common/contactUs', {}, { isReturn: 1 }).then(
      ({ data }) => data?.contact_us_service,
      () => undefined,
    ),
  ])
  const content = `此为业务合伙人专区商品，请联系\n【${tutor?.nickname || '澄岫客服'}】`
  while (await modal({ title: '提示', content, cancel: '暂时不用', ok: '立即联系' })) {
    const number = tutor?.mobile || service?.tel || settings.servicePhone
    if (number) await callPhone(number)
    else toast(networkErrorText)
  }
}
