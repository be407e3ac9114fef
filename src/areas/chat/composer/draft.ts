import { computed, reactive, ref, shallowRef, type ShallowRef } from 'vue'
import { ownKey } from '@/common/data/keptText'
import { im, type Message } from '@/common/im'
import { session } from '@/config/session'
import { isNumber, isText, listOf, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import { applyInput, insertMention, type MentionText } from './mentions'

declare module '@/kit/storage' {
  interface Stored {
    /** What was typed but not yet sent, by user and conversation: phones end the app while another one is in use. */
    drafts: Record<string, MentionText>
  }
}

export type Draft = ReturnType<typeof useDraft>

const isDraft = recordWith({
  text: isText,
  cursor: isNumber,
  mentions: listOf(recordWith({ username: isText, start: isNumber, end: isNumber })),
})
const storedDrafts = () => storage.get('drafts', recordWith()) ?? {}

function store(conversationID: string, draft: MentionText) {
  const key = ownKey(conversationID)
  const { [key]: _, ...others } = storedDrafts()
  storage.set('drafts', draft.text ? { ...others, [key]: draft } : others)
}

/** By user and conversation. A draft outlives its page, and two pages of one conversation share it. */
const drafts = new Map<string, ShallowRef<MentionText>>()
function draftOf(conversationID: string) {
  const key = `${session.user?.id} ${conversationID}`
  // Not for whoever opens it once the login has run out.
  const stored = session.user && storedDrafts()[ownKey(conversationID)]
  const draft =
    drafts.get(key) ?? shallowRef(stored && isDraft(stored) ? stored : { text: '', cursor: 0, mentions: [] })
  drafts.set(key, draft)
  return draft
}

/** What the user is writing: the text, its mentions and the message that it quotes. */
export function useDraft(conversationID: string) {
  const written = draftOf(conversationID)
  const isVoice = ref(false)
  const quoted = shallowRef<Message>()

  // A quote ends when a message written under it has arrived, and stays after a failure. A picture or a video
  // ends it at once, since its upload may take long.
  const sentUnderQuote = new Set<Message>()
  function quote(message: Message | undefined) {
    sentUnderQuote.clear()
    quoted.value = message
  }
  im.on('sent', message => {
    if (message.conversationID !== conversationID || !quoted.value) return
    if (message.type === 'TIMImageElem' || message.type === 'TIMVideoFileElem') quote(undefined)
    else sentUnderQuote.add(message)
  })
  im.on('changed', messages => {
    const hasArrived = messages.some(message => message.status === 'success' && sentUnderQuote.has(message))
    if (hasArrived) quote(undefined)
  })

  function write(next: MentionText) {
    written.value = next
    store(conversationID, next)
  }

  return reactive({
    textMsg: computed(() => written.value.text),
    cursor: computed(() => written.value.cursor),
    atUserList: computed(() => written.value.mentions.map(({ username }) => username)),
    isVoice,
    quoted,
    quote,
    input: (text: string, cursor: number) => write(applyInput(written.value, text, cursor)),
    moveCursor: (cursor: number) => void (written.value = { ...written.value, cursor }),
    mention: (username: string, name: string, { signTyped = false } = {}) =>
      write(insertMention(written.value, username, name, signTyped)),
    addEmoji(code: string) {
      const text = written.value.text + code
      write({ ...written.value, text, cursor: text.length })
      isVoice.value = false
    },
    /** A replaced text has no mentions. */
    replace: (text: string) => write({ text, cursor: text.length, mentions: [] }),
  })
}
