/*
 * Seeds a chat in which a clerk invites a signer to a contract: the two become friends, then a
 * text and a contract card are posted. User, contract and name come from the stored approval, so a
 * signature on that contract fits the checks of `approval/applyFlowUpdate`.
 */
import { accountOf } from '../../../services/chat/accounts'
import { custom, onCdn, text } from '../../../services/chat/elements'
import { befriend } from '../../../services/chat/friends'
import { chatOf, post } from '../../../services/chat/post'
import { areaSeeds, daysAgo } from '../../../services/chat/seed'
import { approvals } from './approvals'
import { findContract } from './contracts'

/** A clerk sends user 5 the contract of his approval, with his name fixed. */
areaSeeds.set('contract invitation', test => {
  const { id: aid, user, contract, name } = approvals.all[0]!
  const [clerk, signer] = [3021, user].map(id => accountOf({ id }, test)) as [string, string]
  // A whole number for the card's `ts`. `linkedContract` reads a link's `ts` in seconds and
  // accepts it for seven days.
  const time = Math.floor(daysAgo(2, 1))
  const card = {
    image: onCdn('zozive_daz/static/share/hetong.png'),
    title: findContract(contract).name,
    source: 'contract',
    intro: JSON.stringify({ sid: 3021, ts: time, source: '', aid: String(aid), name, fid: '' }),
    id: contract,
    codeNew: '',
  }
  const chat = chatOf(signer, clerk)
  befriend(signer, clerk)
  // The card gets a time 30 later than the text, so it stays second.
  for (const [index, element] of [
    text('陈掌柜，场地申请批下来了，麻烦签一下协议'),
    custom('share', 'contract', card),
  ].entries())
    post(clerk, signer, chat, { element, time: time + index * 30, noUnread: true })
})
