import { toastIfLost } from '@/common/data/lost'
import { im, type Message } from '@/common/im'
import type { MergeCard } from '@/common/share'
import { request, Unanswered } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { listenOnce } from '@/kit/events'
import { openForResult } from '@/kit/pages'
import type { ChatTarget } from '../messages/api'
import { msgKeepList } from '../messages/kinds'
import { conversationTypeOf, makeMessage } from '../messages/make'
import { abstractLine } from '../messages/previews'
import { toStored } from '../messages/stored'
import type { Partner } from './partner'
import type { Row } from './rows'

/** The choice is heard only while this picker is open: a listener left over would forward the wrong messages. */
async function chooseTargets(query: { forwardCount: number } | { mergeName: string }) {
  let targets: ChatTarget[] = []
  const stop = listenOnce('forwardMessage', chosen => (targets = chosen))
  await openForResult('pages/chat/mail/shareList', query).finally(stop)
  return targets
}

/** The sends run side by side. A failure isn't covered by the "已发送" of a later success. */
function sendAll(messages: Message[]) {
  let hasFailed = false
  for (const message of messages)
    im.sendMessage(message).then(
      () => hasFailed || toast('已发送'),
      (error: Error) => {
        hasFailed = true
        toast(error.message)
      },
    )
}

const nothingLeft = '没有可转发的消息'
/** A message may be recalled while the picker is open. */
const unrecalled = (rows: Row[]) => rows.filter(({ message }) => !message.isRevoked)

export async function forwardEach(rows: Row[]) {
  const targets = await chooseTargets({ forwardCount: rows.length })
  const copies = unrecalled(rows).flatMap(({ message, content }) =>
    // A conversation deletes what it doesn't keep, such as a relay list sent to one person.
    targets
      .filter(target => msgKeepList(content, conversationTypeOf(target)))
      .map(target => makeMessage.forward(target, message)),
  )
  if (targets.length && !copies.length) toast(nothingLeft)
  sendAll(copies)
}

/** The reply of a call that succeeded. The user is told of a refusal and of a missing answer. */
export async function succeeded<Reply extends { code: number; msg: string }>(call: Promise<Reply>) {
  try {
    const reply = await call
    if (reply.code === 200) return reply
    toast(reply.msg)
  } catch (error) {
    toastIfLost(error)
  }
  return undefined
}

/** Stores the messages on the host and returns the card that stands for them. */
export async function storeBundle({ target, bundleTitle }: Partner, rows: Row[]): Promise<MergeCard | undefined> {
  const messages = rows.map(({ message }) => message)
  const bundle = {
    receive_type: target.type === 'group' ? 1 : 0,
    receive_id: target.account,
    source: 'merge',
    title: bundleTitle,
  } as const
  const content = messages.map(toStored)
  const store = () => request('chat_msg/add', { ...bundle, content }, { json: true, isReturn: 1 })
  // After a lost answer a second bundle does no harm, while the user would have to choose messages and people again.
  const stored = store().catch(error => {
    if (!(error instanceof Unanswered) || error.why !== 'failed') throw error
    return store()
  })
  const reply = await succeeded(stored)
  if (!reply) return undefined
  const abstractList = messages.map(abstractLine)
  return { abstractList, compatibleText: '[聊天记录]', mid: reply.data.chat_msg_id, title: bundleTitle }
}

export async function forwardMerged(partner: Partner, rows: Row[]) {
  const targets = await chooseTargets({ mergeName: partner.bundleTitle })
  if (!targets.length) return
  const bundle = unrecalled(rows)
  if (!bundle.length) return toast(nothingLeft)
  const card = await storeBundle(partner, bundle).finally(loading('发送中'))
  if (card) sendAll(targets.map(target => makeMessage.merge(target, card)))
}
