/*
 * Registers two seeds at import: one sets up the relations around user 1, the other gives user
 * 3007 his crowd of friends. Both work on chat accounts, not on person ids.
 */
import { accountOf } from '../../../services/chat'
import { befriend, setFriend } from '../../../services/chat/friends'
import { chatOf, post } from '../../../services/chat/post'
import { areaSeeds, dialogues, elementOf, userSeeds } from '../../../services/chat/seed'
import { accountStateOf } from '../../../services/chat/store'
import { nowInSeconds } from '../../../core/time'
import { neighbourAccounts } from '../neighbours'

areaSeeds.set('contacts', test => {
  const account = (id: number) => accountOf({ id }, test)
  const stateOf = (id: number) => accountStateOf(account(id))

  befriend(account(1), account(3002), { of: '房东王姐' })
  // One-way friends: user 1 has 3003, and 3004 has user 1.
  setFriend(account(1), account(3003), { remark: '' })
  setFriend(account(3004), account(1), { remark: '' })
  stateOf(1).blocked.add(account(3005))
  stateOf(3006).allowType = 'ALLOW_TYPE_ALLOW_ANY'
  stateOf(3001).blocked = new Set(neighbourAccounts(81))
})

/** For trying how the chat does with 3,000 friends and 2,000 conversations. */
userSeeds.set(3007, account => {
  const hour = 3600
  for (const [at, friend] of neighbourAccounts(3000).entries()) {
    befriend(account, friend)
    // Two of three friends get a conversation: 0 and 1 do, 2 doesn't, which makes 2,000 of 3,000.
    if (at % 3 === 2) continue
    const chat = chatOf(account, friend)
    const element = elementOf(dialogues[at % dialogues.length]![0]!)
    // Each index lies one hour further back, and just indexes divisible by 10 stay unread: 0 and
    // 10 do, while 20 was skipped above.
    post(friend, account, chat, { element, time: nowInSeconds() - at * hour, noUnread: at % 10 > 0 })
  }
})
