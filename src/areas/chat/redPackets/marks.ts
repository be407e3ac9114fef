import { im, ImError, type Message } from '@/common/im'
import { asTexts, parseRecord } from '@/common/data/parse'
import { session } from '@/config/session'
import { type RedBagCard } from '../messages/content'

/* What each user has found of a packet is kept in its card, which everybody in the conversation shares. */

const lists = { receive: 'hasReceive', timeout: 'hasTimeout', finish: 'hasFinish' } as const
export type Mark = keyof typeof lists

const holdsUser = (accounts: string[]) => accounts.includes(session.user?.im ?? '')
const isReceive = (card: RedBagCard) => holdsUser(card.hasReceive)
const isTimeout = (card: RedBagCard) => holdsUser(card.hasTimeout)
const isFinish = (card: RedBagCard) => holdsUser(card.hasFinish)

/** Empty while the packet is still closed for the user. */
export function stateText(card: RedBagCard) {
  if (isReceive(card)) return '已领取'
  if (isTimeout(card)) return '已过期'
  return isFinish(card) ? '已领完' : ''
}

const modifiedMeanwhile = 2480
const maxTries = 5

/** Adds the user to a list of the card. A failure only leaves the card as it was: the money is the host's matter. */
export async function setRedStatus(card: Message, mark: Mark) {
  const account = session.user?.im
  if (!account || card.type !== 'TIMCustomElem') return
  for (let tries = 0; tries < maxTries; tries++) {
    // Read on each try: the record then holds the marks of those who were faster.
    const fields = parseRecord(card.payload.extension) ?? {}
    const accounts = asTexts(fields[lists[mark]])
    if (accounts.includes(account)) return
    const extension = JSON.stringify({ ...fields, [lists[mark]]: [...accounts, account] })
    try {
      return void (await im.modifyMessage({ ...card, payload: { ...card.payload, extension } }))
    } catch (error) {
      if (!(error instanceof ImError && error.code === modifiedMeanwhile)) return
    }
  }
}
