import { accountOf } from '../../../services/chat'
import { befriend } from '../../../services/chat/friends'
import { areaSeeds } from '../../../services/chat/seed'
import { accountStateOf } from '../../../services/chat/store'
import { neighbourAccounts } from '../neighbours'

areaSeeds.set('contacts', test => {
  const account = (id: number) => accountOf({ id }, test)
  const stateOf = (id: number) => accountStateOf(account(id))

  befriend(account(1), account(3002), { of: '房东王姐' })
  // One-way friends: user 1 has 3003, and 3004 has user 1.
  stateOf(1).friends.set(account(3003), { remark: '' })
  stateOf(3004).friends.set(account(1), { remark: '' })
  stateOf(1).blocked.add(account(3005))
  stateOf(3006).allowType = 'ALLOW_TYPE_ALLOW_ANY'
  stateOf(3001).blocked = new Set(neighbourAccounts(81))
})
