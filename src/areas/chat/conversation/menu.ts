import { reactive } from 'vue'
import { toastIfLost } from '@/common/data/lost'
import { im, ImError } from '@/common/im'
import { copyText } from '@/kit/device'
import { toast } from '@/kit/dialogs'
import type { Point } from '@/kit/longPress'
import type { Draft } from '../composer/draft'
import type { Stickers } from '../composer/stickers'
import { kindOf, type MenuTitle } from '../messages/kinds'
import { collectMessage } from './collect'
import { forwardEach } from './forward'
import type { Partner } from './partner'
import type { Row } from './rows'
import { deleteRows, type Selection } from './selection'

interface MenuContext {
  partner: Partner
  selection: Selection
  draft: Draft
  stickers: Stickers
  onQuote(): unknown
}

function menuOf({ message, content }: Pick<Row, 'message' | 'content'>): MenuTitle[] {
  const titles = kindOf(content).menu?.(content) ?? []
  if (message.flow === 'in') return titles.filter(title => title !== '撤回')
  return message.status === 'success' ? titles : []
}

/** 160 of 750 units in from the edge at which the message stands. */
function anchorX(isOwn: boolean) {
  const { left, right, width } = document.getElementById('app')!.getBoundingClientRect()
  return isOwn ? right - (width * 160) / 750 : left + (width * 160) / 750
}

/** The menu of a long press on a message. */
export function useMessageMenu({ partner, selection, draft, stickers, onQuote }: MenuContext) {
  const popup = reactive({ isOpen: false, popData: [] as { title: MenuTitle }[], x: 0, y: 0 })
  let pressItem: Row | undefined

  const actions: Record<MenuTitle, (row: Row) => unknown> = {
    复制: ({ content }) => 'text' in content && copyText(content.text),
    添加: ({ content }) => content.kind === 'face' && stickers.collect(content.id),
    转发: row => forwardEach([row]),
    删除: row => deleteRows([row]),
    撤回: ({ message }) =>
      im.revokeMessage(message).catch(error => {
        if (error instanceof ImError) toast('消息超过2分钟无法撤回')
        else toastIfLost(error) // another try may still be in time
      }),
    收藏: row => collectMessage(partner, row),
    多选: selection.start,
    引用({ message }) {
      draft.quote(message)
      onQuote()
    },
  }

  function open(row: Row, { y }: Point) {
    const popData = menuOf(row).map(title => ({ title }))
    if (selection.isCheckMsg || !popData.length) return
    pressItem = row
    Object.assign(popup, { isOpen: true, popData, x: anchorX(row.message.flow === 'out'), y })
  }

  function tapPopup({ title }: { title: MenuTitle }) {
    // Its sender may have recalled it while the menu was open.
    if (!pressItem || pressItem.message.isRevoked) return
    // A pending quote follows the message that was acted on last, but a recalled text must not go out again.
    if (draft.quoted && title !== '撤回') draft.quoted = pressItem.message
    void actions[title](pressItem)
  }

  return { popup, open, tapPopup }
}
