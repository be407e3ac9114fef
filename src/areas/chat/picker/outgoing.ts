import { asText } from '@/common/data/parse'
import type { Message } from '@/common/im'
import { downloadFile } from '@/common/media/download'
import type { MergeCard, ShareCard } from '@/common/share'
import type { LocalFile } from '@/kit/device'
import { optional, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { ChatTarget } from '../messages/api'
import { makeMessage } from '../messages/make'
import { shareSourceOf } from '../messages/shareSources'

type Maker = (target: ChatTarget) => Message | Promise<Message>

/** What the picker is about to send. */
export interface Outgoing {
  /** The confirmation shows one of these. */
  line?: string
  picture?: string
  /** The conversation that opened the picker sends by itself. */
  isForward?: boolean
  /** Gives the maker of the messages, or the reason why none can be made. Left out: there is nothing to send. */
  prepare?(): Maker | string | Promise<Maker | string>
}

/** A local path doesn't survive a restart, so the file is read before any message is made of it. */
const withFile =
  (make: (target: ChatTarget, file: LocalFile) => ReturnType<Maker>, path: string, name?: string) =>
  async (): Promise<Maker | string> => {
    const file = await downloadFile(path, name)
    return file ? target => make(target, file) : '文件读取失败，请返回重试'
  }

function fromShareCard(card: ShareCard): Outgoing {
  const { source, id, msg } = card
  const title = asText(card.title)
  const sending = (label: string, make: Maker): Outgoing => ({ line: label + title, prepare: () => make })
  if (source === 'location' && msg && 'latitude' in msg) return sending('', to => makeMessage.location(to, msg))
  if (source === 'file' && msg && 'path' in msg)
    return { line: `[文件]${title}`, prepare: withFile(makeMessage.file, msg.path, msg.name) }
  if (source === 'text') return sending('', to => makeMessage.text(to, title))
  if (source === 'vote') return sending('[投票]', to => makeMessage.vote(to, { id, title }))
  const label = shareSourceOf(source)?.label
  // Other apps would draw nothing for such a card.
  if (!label) return { line: title, prepare: () => '暂不支持分享到聊天' }
  return sending(label, to => makeMessage.share(to, card))
}

const fromMergeCard = (card: MergeCard): Outgoing => ({
  line: `[聊天记录]${card.title}`,
  prepare: () => target => makeMessage.merge(target, card),
})

type PickerQuery = Partial<Record<'poster' | 'video' | 'forwardCount' | 'mergeName' | 'isMerge', string>>

/** Call it at each tap: the card of goods is stored only once their share code has come. */
export function readOutgoing({ poster, video, forwardCount, mergeName, isMerge }: PickerQuery): Outgoing {
  if (poster) return { picture: poster, prepare: withFile(makeMessage.image, poster) }
  if (video) return { line: '[视频]', prepare: withFile(makeMessage.video, video) }
  if (mergeName) return { line: `[合并转发]${mergeName}`, isForward: true }
  if (forwardCount) return { line: `[逐条转发]共${forwardCount}条消息`, isForward: true }
  const record = storage.get('shareData', recordWith({ msg: optional(recordWith()) }))
  if (!record) return {}
  if (isMerge === '1') return 'mid' in record ? fromMergeCard(record) : {}
  return 'source' in record ? fromShareCard(record) : {}
}
