/*
 * Registers the seed for user 1's two private chats and the large group. `account` closes over
 * `test`, so each seeder gets accounts of the right environment.
 */
import { accountOf } from '../../../services/chat'
import { areaSeeds } from '../../../services/chat/seed'
import { seedEveryKind } from './everyKind'
import { seedLargeGroup } from './largeGroup'
import { seedLongTalk } from './longTalk'

areaSeeds.set('conversations', test => {
  const account = (id: number) => accountOf({ id }, test)
  seedLongTalk(account(1), account(1401))
  seedEveryKind(account(1), account(1402))
  seedLargeGroup(account, test)
})
