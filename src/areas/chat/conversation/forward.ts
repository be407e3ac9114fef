import { im, type Message } from '@/common/im'
import type { MergeCard } from '@/common/share'
import { accepted, request, Unanswered } from '@/config/request'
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

/** Stores the messages on the host and returns the card that stands for them. */
export async function storeBundle({ target, bundleTitle }: Partner, rows: Row[]): Promise<MergeCard> {
  const messages = rows.map(({ message }) => message)
  const bundle = {
    receive_type: target.type === 'group' ? 1 : 0,
    receive_id: target.account,
    source: 'merge',
    title: bundleTitle,
  } as const
  const content = messages.map(toStored)
  const store = () => accepted(request('chat_msg/add', { ...bundle, content }, { json: true, isReturn: 1 }))
  // After a lost answer a second bundle does no harm, while the user would have to choose messages and people again.
  const { chat_msg_id: mid } = await store().catch(error => {
    if (!(error instanceof Unanswered) || error.why !== 'failed') throw error
    return store()
  })
  return { abstractList: messages.map(abstractLine), compatibleText: '[聊天记录]', mid, title: bundleTitle }
}

export async function forwardMerged(partner: Partner, rows: Row[]) {
  const targets = await chooseTargets({ mergeName: partner.bundleTitle })
  if (!targets.length) return
  const bundle = unrecalled(rows)
  if (!bundle.length) return toast(nothingLeft)
  const card = await storeBundle(partner, bundle).finally(loading('发送中'))
  sendAll(targets.map(target => makeMessage.merge(target, card)))
}
