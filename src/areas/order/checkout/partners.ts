import { requestPermissions } from '@/common/permissions'
import { request } from '@/config/request'
import { callNumber } from '@/kit/device'
import { modal } from '@/kit/dialogs'

/** Goods of the business partners' zone are sold by the service tutor. Settles when the buyer has called enough. */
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
    const number = tutor?.mobile || service?.tel
    if (number && (await requestPermissions('android.permission.CALL_PHONE')) === 'granted') await callNumber(number)
  }
}
