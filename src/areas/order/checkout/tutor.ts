import { computed } from 'vue'
import { useRecord } from '@/common/data/record'
import { callPhone } from '@/common/device/call'
import { request } from '@/config/request'
import { settings } from '@/config/settings'
import { modal, toast } from '@/kit/dialogs'
import { networkErrorText } from '@/kit/unanswered'

/**
 * Partner goods are sold through the buyer's service tutor. Returns what offers to call them, and resolves when the buyer
 * dismisses the dialog. It waits for neither contact: customer service stands in for them.
 */
export function useTutor() {
  const community = useRecord(() => request('share_stat/home', {}, { isReturn: 1 }), { silent: true })
  const contacts = useRecord(() => request('common/contactUs', {}, { isReturn: 1 }), { silent: true })
  const tutor = computed(() => community.data?.service_tutor)
  const content = computed(() => `此为业务合伙人专区商品，请联系\n【${tutor.value?.nickname || '澄岫客服'}】`)

  return async () => {
    while (await modal({ title: '提示', content, cancel: '暂时不用', ok: '立即联系' })) {
      const number = tutor.value?.mobile || contacts.data?.contact_us_service?.tel || settings.servicePhone
      if (number) await callPhone(number)
      else toast(networkErrorText)
    }
  }
}
