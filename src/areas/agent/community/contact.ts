import { useOpenUser } from '@/areas/chat/contacts/openUser'
import { useOpening } from '@/common/data/submit'
import { TXIM } from '@/common/tim'
import { accepted, request, type Id } from '@/config/request'
import { loading } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'

/** The two ways from a user id to a chat. */
export function useContact() {
  const page = usePage()

  const openUserCard = useOpenUser()

  /** Opens the conversation with a friend, and the friend request for anybody else. */
  const { submit: writeTo } = useOpening(async (id: Id) => {
    const data = await accepted(request('chat_friend/addShow', { id }, { isReturn: 1 }).finally(loading()))
    if ([1, 3].includes(data.friend_status)) return page.open('pages/chat/chat/chat', { username: data.friend_jm })
    return page.open('pages/chat/mail/addFriend', { imAccount: await TXIM.genAccount(id) })
  })

  return { openUserCard, writeTo }
}
