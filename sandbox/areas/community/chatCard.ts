/*
 * Seeds one chat message, a share card for the partners' camp sent by user 2 to user 3. Importing
 * the module registers the seed under "community".
 */
import { nowInSeconds } from '../../core/time'
import { accountOf } from '../../services/chat/accounts'
import { custom, onCdn } from '../../services/chat/elements'
import { chatOf, post } from '../../services/chat/post'
import { areaSeeds } from '../../services/chat/seed'
import { partnerSharePicture } from './art'

// Only this card leads to the partners' camps.
areaSeeds.set('community', test => {
  const [from, to] = [accountOf({ id: 2 }, test), accountOf({ id: 3 }, test)]
  const [source, title] = ['partnerIntegral', '合伙人成长营积分']
  const card = { source, title, intro: title, id: '', image: onCdn(partnerSharePicture), codeNew: '' }
  // Ten minutes before the seeding, in seconds.
  const time = nowInSeconds() - 600
  post(from, to, chatOf(from, to), { element: custom('share', source, card), time, noUnread: true })
})
