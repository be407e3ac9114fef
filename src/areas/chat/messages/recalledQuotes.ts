import { im, type Message } from '@/common/im'
import { readContent, type Content } from './content'

/** A reply holds a copy of what it quotes, which must not outlive the recall. */
export const quotesRecalled = (content?: Content) => content?.kind === 'quote' && im.isRecalled(content.quoted.ID)

/** What may leave the conversation: of a reply to a recalled message only its own text. */
export function withoutRecalled(message: Message): Message {
  const content = readContent(message)
  return content?.kind === 'quote' && quotesRecalled(content)
    ? { ...message, type: 'TIMTextElem', payload: { text: content.text } }
    : message
}
