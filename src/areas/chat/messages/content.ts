/*
 * Turns a live or stored message into a `Content`, a union whose members `kind` tells apart.
 * `readContent` picks the reader by `message.type` and passes custom messages on to `readCustom`,
 * which chooses again by `payload.data`. The field names read there must match those that
 * `makeMessage` writes. No state is kept between calls.
 */
import { asFields, asList, asNumber, asText, asTexts, parseRecord, type Fields } from '@/common/data/parse'
import { twoDigits } from '@/common/format/numbers'
import type { MergeCard, ShareCard } from '@/common/share'

/*
 * What a message says, by kind. Messages come from other people's apps, and quoted or merged ones from stored JSON, so
 * every field is checked here, once. Broken JSON costs a message its content and nothing else.
 */

export interface VoteCard {
  id: string | number
  title: string
}
export interface RelayCard extends VoteCard {
  intro: string
  example: string
  list: { content: string }[]
}
export interface RedBagCard {
  explain: string
  /** The accounts that have claimed the packet, found it expired, or found it empty. */
  hasReceive: string[]
  hasTimeout: string[]
  hasFinish: string[]
}
export interface ClaimNotice {
  /** The accounts of the packet's sender and of its claimer. */
  send: string
  receive: string
  sendNick: string
  /** In a group: this claim took the last share. */
  isOver?: boolean
}

/**
 * The keys are the values of `kind`. The table `kinds` in kinds.ts is typed to need an entry for
 * each key, so a new kind has to be added there too.
 */
export interface Contents {
  text: { text: string }
  image: { url: string; middleUrl: string; smallUrl: string; width: number; height: number }
  voice: { url: string; second: number; secondText: string }
  video: { url: string; cover: string; width: number; height: number }
  file: { name: string; url: string; size: number }
  location: { name: string; address: string; latitude: number; longitude: number }
  /** `id` is 0 for a sticker from a pack. */
  face: { id: number; url: string }
  share: { card: ShareCard }
  merge: MergeCard
  /** `quoted` is a stored message: read it with `readContent`. */
  quote: { text: string; quoted: MessageSource & { ID: string; nick: string } }
  notice: { text: string }
  vote: VoteCard
  long: RelayCard
  redBag: RedBagCard & { redId: string }
  redTips: ClaimNotice & { redId: string }
  event: { text: string }
  memberJoined: { text: string }
  groupNotice: { text: string }
}
export type Kind = keyof Contents
/**
 * Builds one object type per key and then takes their union, so that checking `kind` narrows the
 * other fields. `Content<'text'>` comes out as `{ kind: 'text'; text: string }`.
 */
export type Content<K extends Kind = Kind> = { [P in K]: { kind: P } & Contents[P] }[K]

/** A live message, a conversation's last message, or a stored one. */
export interface MessageSource {
  type?: unknown
  /**
   * `unknown` makes the compiler refuse to read a field of the payload before it went through a
   * check such as `asFields`.
   */
  payload?: unknown
  cloudCustomData?: unknown
  cloudCustomDataJson?: unknown
}

/** 75 → "01:15" */
export const voiceLength = (second = 0) => `${twoDigits(second / 60)}:${twoDigits(second % 60)}`

export function readShareCard(record: unknown): ShareCard {
  const { image, title, source, intro, id, codeNew } = asFields(record)
  return {
    image: asText(image),
    title: asText(title),
    source: asText(source),
    intro: asText(intro),
    id: asText(id),
    codeNew: asText(codeNew),
  }
}

/** Undefined for a kind that no conversation shows. */
export function readContent(message: MessageSource): Content | undefined {
  const payload = asFields(message.payload)
  switch (message.type) {
    case 'TIMTextElem':
      return { kind: 'text', text: asText(payload.text) }
    case 'TIMImageElem':
      return readImage(asList(payload.imageInfoArray).map(asFields))
    case 'TIMSoundElem': {
      // A negative length would spoil `secondText` too, so it becomes 0 before both fields are
      // filled.
      const second = Math.max(0, asNumber(payload.second))
      return { kind: 'voice', url: asText(payload.url), second, secondText: voiceLength(second) }
    }
    case 'TIMVideoFileElem':
      return {
        kind: 'video',
        url: asText(payload.remoteVideoUrl) || asText(payload.videoUrl),
        cover: asText(payload.thumbUrl),
        width: asNumber(payload.thumbWidth),
        height: asNumber(payload.thumbHeight),
      }
    case 'TIMFileElem':
      return {
        kind: 'file',
        name: asText(payload.fileName),
        url: asText(payload.fileUrl),
        size: asNumber(payload.fileSize),
      }
    // The address isn't read from the payload: `makeMessage.location` puts it as JSON into
    // `cloudCustomData`. When that gives no record, `cloudCustomDataJson` is used.
    case 'TIMLocationElem':
      return {
        kind: 'location',
        name: asText(payload.description),
        address: asText(asFields(parseRecord(message.cloudCustomData) ?? message.cloudCustomDataJson).address),
        latitude: asNumber(payload.latitude),
        longitude: asNumber(payload.longitude),
      }
    case 'TIMFaceElem':
      return { kind: 'face', id: asNumber(payload.index), url: asText(payload.data) }
    case 'TIMCustomElem':
      return readCustom(payload)
    // Only two operations become a line: 4, removal from the group, and 5, its dissolution. Others
    // give undefined, which `msgKeepList` rejects.
    case 'GroupNotice':
      if (payload.operationType === 4) return { kind: 'groupNotice', text: '您已被踢出群聊' }
      return payload.operationType === 5 ? { kind: 'groupNotice', text: '该群已被解散' } : undefined
    default:
      return undefined
  }
}

/**
 * The entries are taken as full, middle and small, and a missing one borrows from the one before
 * it. With one entry all three addresses are the same; with two, the small one equals the middle
 * one. An empty list still gives an image. Width and height come from the middle entry.
 */
function readImage([full = {}, middle = full, small = middle]: Fields[]): Content {
  const address = ({ imageUrl, url }: Fields) => asText(imageUrl) || asText(url)
  return {
    kind: 'image',
    url: address(full),
    middleUrl: address(middle),
    smallUrl: address(small),
    width: asNumber(middle.width),
    height: asNumber(middle.height),
  }
}

function readCustom(payload: Fields): Content | undefined {
  const data = asText(payload.data)
  const description = asText(payload.description)
  // An `extension` that gives no record gives way to `extensionJson`, so the cases below can read
  // fields without asking which form the message had.
  const extension = parseRecord(payload.extension) ?? asFields(payload.extensionJson)
  const title = asText(extension.title)
  switch (data) {
    case 'notice':
    case 'event':
      return { kind: data, text: description }
    case 'share':
      return { kind: data, card: readShareCard(extension) }
    case 'quote':
      return {
        kind: data,
        text: description,
        quoted: { ...extension, ID: asText(extension.ID), nick: asText(extension.nick) },
      }
    // `description` carries the record's id, as it does for the two red packet kinds below; `vote`
    // and `long` take theirs from `extension`.
    case 'merge':
      return {
        kind: data,
        title,
        abstractList: asTexts(extension.abstractList),
        compatibleText: asText(extension.compatibleText),
        mid: description,
      }
    case 'vote':
      return { kind: data, id: asText(extension.id), title }
    case 'long':
      return {
        kind: data,
        id: asText(extension.id),
        title,
        intro: asText(extension.intro),
        example: asText(extension.example),
        list: asList(extension.list).map(entry => ({ content: asText(asFields(entry).content) })),
      }
    case 'redBag':
      return {
        kind: data,
        redId: description,
        explain: asText(extension.explain),
        hasReceive: asTexts(extension.hasReceive),
        hasTimeout: asTexts(extension.hasTimeout),
        hasFinish: asTexts(extension.hasFinish),
      }
    case 'redTips':
      return {
        kind: data,
        redId: description,
        send: asText(extension.send),
        receive: asText(extension.receive),
        sendNick: asText(extension.sendNick),
        isOver: extension.isOver === true,
      }
    // `indexOf` gives -1 when the event's name is missing and 0 when `data` starts with it. Both
    // end in undefined, and so does a custom message with an unknown `data`. In JSON the name
    // comes after at least a brace, so its position is above 0.
    default:
      // The host's own line: its `data` is JSON that names the event.
      return data.indexOf('chat_group.user.add') > 0
        ? { kind: 'memberJoined', text: asText(asFields(parseRecord(data)?.data).intro) }
        : undefined
  }
}
