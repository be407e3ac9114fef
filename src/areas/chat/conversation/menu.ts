import { toastIfLost } from '@/common/data/lost'
import { im, ImError } from '@/common/im'
import { copyText } from '@/kit/device'
import { toast } from '@/kit/dialogs'
import type { Point } from '@/kit/longPress'
import type { Draft } from '../composer/draft'
import type { Stickers } from '../composer/stickers'
import { kindOf, type MenuTitle } from '../messages/kinds'
import { usePressMenu } from '../pressMenu'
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

function titlesOf({ message, content }: Row): MenuTitle[] {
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
  const actions: Record<MenuTitle, (row: Row) => unknown> = {
    // A failure has been toasted.
    复制: ({ content }) => 'text' in content && copyText(content.text).catch(console.warn),
    添加: ({ content }) => content.kind === 'face' && stickers.collect(content.id),
    转发: row => forwardEach([row]),
    删除: row => deleteRows([row]),
    撤回: ({ message }) =>
      im.revokeMessage(message).catch(error => {
        if (!(error instanceof ImError)) throw error // without an answer another try may still be in time
        toast('消息超过2分钟无法撤回')
      }),
    收藏: row => collectMessage(partner, row),
    多选: selection.start,
    引用({ message }) {
      draft.quote(message)
      onQuote()
    },
  }

  async function act(title: MenuTitle, row: Row) {
    // Its sender may have recalled it while the menu was open.
    if (row.message.isRevoked) return
    // A pending quote follows the message that was acted on last, but a recalled text must not go out again.
    if (draft.quoted && title !== '撤回') draft.quoted = row.message
    try {
      await actions[title](row)
    } catch (error) {
      toastIfLost(error)
    }
  }

  const menu = usePressMenu((row: Row) => titlesOf(row).map(title => ({ title, run: () => act(title, row) })))
  function open(row: Row, { y }: Point) {
    if (selection.isCheckMsg || !titlesOf(row).length) return
    menu.open(row, { x: anchorX(row.message.flow === 'out'), y })
  }
  return {
    open,
    get popup() {
      return menu.popup
    },
  }
}
