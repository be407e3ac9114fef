import { createEventHook } from '@vueuse/core'
import { onScopeDispose, ref } from 'vue'
import { im, type Message } from '@/common/im'
import { accountOf } from '@/common/im/accounts'
import type { Id } from '@/config/request'
import { session } from '@/config/session'
import { toast } from '@/kit/dialogs'
import { readLine, readLinkMedia, readSignal } from './protocol'
import type { Line, LineKind, LinkMedia, Parties, RoomRole, Signal, Signals } from './protocol'

export interface LineOptions {
  /** For a timer's line: nobody did anything, so a failure isn't reported. */
  silent?: boolean
  /** Money has moved: the line shows here at once and is sent repeatedly, and no failure suggests paying again. */
  isPaid?: boolean
  isEnter?: boolean
}
/** Each try waits a quarter of a minute for the chat service. */
const paidLineTries = 4

/** The pages that have joined each group. A room can be open twice, and keeps its group until the last has left. */
const presence = new Map<string, Set<symbol>>()

/** A page's connection to a room's group. */
export function useChannel(role: RoomRole) {
  /** The group's id, from `enterChatroom` on. */
  const room_id = ref('')
  /** The user is muted in this room. */
  const isBanmsg = ref(false)
  const page = Symbol('page')
  let parties: Parties | undefined
  let isDetached = false
  const ownAccount = () => accountOf(session.user?.id ?? '')
  /** False once the login that entered the room has ended: its goodbyes must not go out in the next user's name. */
  const isSameUser = () => !parties || parties.own === ownAccount()

  const lines = createEventHook<Line>()
  const signals = createEventHook<Signal>()
  const linkMedia = createEventHook<LinkMedia>()

  function msgHandle(message: Message) {
    if (!parties || isDetached || message.to !== room_id.value) return
    if (message.type === 'GroupTip') {
      const media = readLinkMedia(message.payload.newGroupProfile?.groupCustomField)
      if (media) void linkMedia.trigger(media)
      return
    }
    const line = readLine(message, parties)
    if (line) void lines.trigger(line)
  }
  function msgHandleC2C(message: Message) {
    const signal = parties && !isDetached && readSignal(message, parties)
    if (signal) void signals.trigger(signal)
  }
  im.on('received', messages => {
    for (const message of messages)
      if (message.conversationType === 'C2C') msgHandleC2C(message)
      else msgHandle(message)
  })

  /** True if the group was joined. */
  async function enterChatroom(chatroomId: Id, anchorId: Id) {
    const groupID = (room_id.value = String(chatroomId))
    parties = { role, anchor: accountOf(anchorId), own: ownAccount() }
    presence.set(groupID, (presence.get(groupID) ?? new Set<symbol>()).add(page))
    return im.joinGroup({ groupID }).then(
      () => true,
      () => false,
    )
  }

  /** Stops listening. */
  function detach() {
    isDetached = true
    presence.get(room_id.value)?.delete(page)
  }
  onScopeDispose(detach)

  /** Quits the group, unless a page has entered it again. */
  function exitChatroom() {
    // Failing to quit costs nothing but traffic, which no page reads.
    if (!presence.get(room_id.value)?.size) im.quitGroup({ groupID: room_id.value }).catch(() => {})
  }

  /** Sends a line; an object goes as JSON. Once sent, it is handled here like a received one. True if it was sent. */
  async function sendChatroomMsg(kind: LineKind, value: string | number | object, options: LineOptions = {}) {
    const isEnter = role === 'anchor' ? undefined : options.isEnter ? 'isEnter' : 'notEnter'
    const message = im.create('custom', {
      to: room_id.value,
      conversationType: 'GROUP',
      payload: {
        data: kind,
        description: typeof value === 'object' ? JSON.stringify(value) : String(value),
        extension: JSON.stringify({ uid: session.user?.id, isEnter }),
      },
    })
    if (options.isPaid) msgHandle(message)
    for (let triesLeft = options.isPaid ? paidLineTries : 1; triesLeft && isSameUser(); triesLeft--) {
      try {
        await im.sendMessage(message)
        if (!options.isPaid) msgHandle(message)
        return true
      } catch {}
    }
    if (!options.silent && !options.isPaid && !isBanmsg.value && !isDetached) toast('发送失败')
    return false
  }

  return {
    room_id,
    isBanmsg,
    isSameUser,
    enterChatroom,
    detach,
    exitChatroom,
    sendChatroomMsg,
    /* Listeners end with the component that adds them. They hear only what has passed the checks. */
    onLine: <K extends LineKind>(kind: K, hear: (line: Line<K>) => unknown) =>
      void lines.on(line => void (line.kind === kind && hear(line as Line<K>))),
    onSignal: <K extends keyof Signals>(kind: K, hear: (signal: Signal<K>) => unknown) =>
      void signals.on(signal => void (signal.kind === kind && hear(signal as Signal<K>))),
    /** This room's field "lianmai" has been written. */
    onLinkMedia: (hear: (media: LinkMedia) => unknown) => void linkMedia.on(hear),
  }
}
export type Channel = ReturnType<typeof useChannel>
