import { useOpening } from '@/common/data/submit'
import { TXIM } from '@/common/tim'
import type { Id } from '@/config/request'
import { usePage } from '@/kit/pages'

/** Opens the card of the user with this id. */
export function useOpenUser() {
  const page = usePage()
  return useOpening(async (id: Id) => page.open('pages/chat/mail/userinfo', { imAccount: await TXIM.genAccount(id) }))
    .submit
}
