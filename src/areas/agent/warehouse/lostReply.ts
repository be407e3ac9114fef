import type { Id } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { networkErrorText } from '@/kit/unanswered'

/** For a shipment or a gift without an answer: the records open over the form and show whether it was booked. */
export function useLostReply(hid: Id) {
  const page = usePage()
  return () => {
    toast(networkErrorText)
    return page.open('pages/house/outList', { hid })
  }
}
