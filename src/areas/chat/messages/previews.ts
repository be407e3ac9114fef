import type { Conversation } from '@/common/im'
import { claimText, isGenuineClaim } from '../redPackets/claimNotice'
import { readContent, type Content, type MessageSource } from './content'
import { kindOf } from './kinds'
import { shareSourceOf } from './shareSources'

/* A message in one line, for each place that shows one. */

/** No line shows more. The whole of a very long text would hold up the conversation list, or not fit into a card. */
const lineLength = 100

const summaryOf = (content: Content | undefined) => (content && kindOf(content).summary?.(content)) ?? ''

/** A line of a merged record's card. */
export const abstractLine = (message: MessageSource & { nick: string }) =>
  `${message.nick}：${summaryOf(readContent(message)).slice(0, lineLength)}`

/** In the list of a member's messages. Undefined: such a message isn't listed. */
export function messagePreview(message: MessageSource): string | undefined {
  const content = readContent(message)
  if (!content || content.kind === 'vote' || content.kind === 'long') return undefined
  const { summary, name } = kindOf(content)
  return summary && summary(content) + (name?.(content) ?? '')
}

/** In the bar of a pending quote. */
export const quotePreview = (message: MessageSource & { nick: string }) =>
  `${message.nick}:${messagePreview(message) ?? ''}`

type LastMessage = NonNullable<Conversation['lastMessage']>

/** In the conversation list. `tag` stands before the text in its own colour. */
export function lastMessagePreview(last: LastMessage) {
  const { tag, text } = describeLast(last)
  return { tag, text: text.slice(0, lineLength) }
}

function describeLast(last: LastMessage): { tag?: string; text: string } {
  if (last.isRevoked) return { text: '撤回了一条消息' }
  if (last.type !== 'TIMCustomElem') return { text: last.messageForShow }
  if (last.payload.data === 'group_create') return { text: `${last.nick}发起了群聊` }
  const content = readContent(last)
  switch (content?.kind) {
    case 'notice':
      return { tag: '[群公告]', text: content.text }
    case 'event':
    case 'memberJoined':
      return { text: content.text }
    case 'redTips':
      return { text: isGenuineClaim(content, last.from) ? `${claimText(content, last.nick)}红包` : last.messageForShow }
    case 'share': {
      const source = shareSourceOf(content.card.source)
      return { text: source ? (source.listTag ?? source.label) + content.card.title : last.messageForShow }
    }
    default:
      return { text: summaryOf(content) || last.messageForShow }
  }
}
