import { useIntervalFn } from '@vueuse/core'
import { ref, shallowReactive } from 'vue'
import { useDelay } from '@/common/app/timers'
import { isOwnId } from '@/common/people/follow'
import { modal } from '@/kit/dialogs'
import type { Channel } from './channel'
import { leaveText, type GiftLine, type Line } from './protocol'

export interface ChatRow {
  key: number
  msgType: 'sysTips' | 'text' | 'gift' | 'pkTips'
  name: string
  content: string
  gift?: GiftLine
  /** Whose card the name opens. */
  userId?: string
}

const systemTips = [
  '系统：澄岫视界倡导绿色直播，依法对直播内容进行24小时巡查，禁止传播违法违规、封建迷信、暴力血腥、低俗色情、招嫖诈骗、违禁品等不良信息，坚决维护青少年群体精神文明健康。若有违反，将按平台规则给予禁播、封停账号或永久禁封。',
  '公告：郑重提示：购买直播推荐产品请确认您拍下的购买链接描述与实际商品一致，切勿相信秒杀、直播专属链接，更不要相信其他交易方式（如直接转账）谨防上当受骗！',
]
/** The banner greets one name in two seconds. In a crowd, a longer queue would greet people who have long left. */
const maxWaitingNames = 10

/** The room's public chat: its rows, the text being typed, and the banner for those who enter. */
export function useChat({ onLine, sendChatroomMsg, isBanmsg }: Channel) {
  const msgList = shallowReactive<ChatRow[]>(
    systemTips.map((content, key) => ({ key, msgType: 'sysTips', name: '', content })),
  )
  const enterAllData: string[] = []

  function addRow(line: Line<'text' | 'gift' | 'pkTips'>) {
    if (line.description === leaveText) return
    msgList.push({
      key: msgList.length,
      msgType: line.kind,
      name: line.sender.nickname,
      content: line.kind === 'gift' ? line.description : line.value,
      gift: line.kind === 'gift' ? line.value : undefined,
      userId: isOwnId(line.sender.userId) ? undefined : line.sender.userId,
    })
    if (line.isEnter && enterAllData.push(line.sender.nickname) > maxWaitingNames) enterAllData.shift()
  }
  for (const kind of ['text', 'gift', 'pkTips'] as const) onLine(kind, addRow)
  // On a dead connection a line can fail here and still get through later. Its text would be sent twice.
  onLine('text', ({ value, sender }) => {
    if (value === failedText && value === msg_content.value && isOwnId(sender.userId)) msg_content.value = ''
  })

  /** The name on the entry banner. */
  const enteringName = ref<string>()
  const delay = useDelay()
  useIntervalFn(() => {
    enteringName.value = enterAllData.shift()
    if (enteringName.value !== undefined) delay(1500, () => (enteringName.value = undefined))
  }, 2000)

  /** The chat bar is open. */
  const is_chat = ref(false)
  const msg_content = ref('')
  /** The last text that came back to the field. */
  let failedText = ''
  function mayTalk() {
    if (isBanmsg.value) void modal({ title: '提示', content: '您已被禁言！', cancel: false })
    return !isBanmsg.value
  }
  const chatShow = () => void (is_chat.value = mayTalk())
  async function chatSend() {
    const text = msg_content.value
    is_chat.value = false
    if (!mayTalk()) return // muted while typing: the text stays in the field
    msg_content.value = ''
    if (!text || (await sendChatroomMsg('text', text))) return
    failedText = text
    msg_content.value = text + msg_content.value
  }

  return { msgList, enteringName, is_chat, msg_content, chatShow, chatSend }
}
