/*
 * Forwards a favourite by reading it as message content and opening the picker in the way its kind
 * needs. Pictures and videos travel as a local path in the picker's query, while cards are handed
 * to `beginShare` before the picker opens. Files do both: they are downloaded first, then shared
 * as a card. Voice ends in a toast, and content that can't be read does nothing.
 */
import { useOpening } from '@/common/data/submit'
import { downloadFile, releaseFile } from '@/common/media/download'
import { beginShare, type ShareCard, type MergeCard } from '@/common/share'
import { isWebAddress } from '@/common/navigation/link'
import { comesToFront } from '@/common/navigation/onTop'
import type { LocalFile } from '@/kit/device'
import { loading, toast } from '@/kit/dialogs'
import { openForResult, usePage, type QueryOf } from '@/kit/pages'
import type { FavouriteRecord } from './api'
import { readFavourite } from './content'

type PickerQuery = QueryOf<'pages/chat/mail/shareList'>
const blankCard = { image: '', intro: '', id: '', codeNew: '' }

/** Sends a favourite again, through the picker. */
export function useFavouriteForward() {
  const page = usePage()
  // A download may end after the user has moved on; then this gives false and no picker opens.
  const openPicker = async (query: PickerQuery) => page.isOnTop && openForResult('pages/chat/mail/shareList', query)

  function share(record: ShareCard | MergeCard, query: PickerQuery = {}) {
    beginShare(record)
    return openPicker(query)
  }

  /** Lends a local copy to `use`. The picker makes its own of what it sends. */
  async function withCopy(url: string, use: (file: LocalFile) => Promise<unknown>) {
    const file = isWebAddress(url) ? await downloadFile(url).finally(loading()) : undefined
    // An address that isn't a web address lands here too, without a download.
    if (!file) return (await comesToFront(page)) && toast('转发失败')
    if (page.isOnTop) await use(file)
    // `use` waits for the picker's result, so the copy is released only after that.
    releaseFile(file.path)
  }

  return useOpening(async (favourite: FavouriteRecord) => {
    const content = readFavourite(favourite.content[0])
    switch (content?.kind) {
      case 'image':
        return withCopy(content.url, ({ path }) => openPicker({ poster: path }))
      case 'video':
        return withCopy(content.url, ({ path }) => openPicker({ video: path }))
      case 'file': {
        const { url, name, size } = content
        return withCopy(url, ({ path }) =>
          share({ ...blankCard, source: 'file', title: name, msg: { path, url: path, name, size } }),
        )
      }
      case 'merge': {
        const { kind: _, ...card } = content
        return share(card, { isMerge: 1 })
      }
      case 'share':
        return share(content.card)
      case 'text':
        return share({ ...blankCard, source: 'text', title: content.text })
      case 'location': {
        // For a name of `Park` the title is `[位置]Park`, and `msg` carries the name, address and
        // coordinates.
        const { kind: source, ...msg } = content
        return share({ ...blankCard, source, title: `[位置]${msg.name}`, msg })
      }
      case 'voice':
        return toast('语音消息不能转发')
    }
  }).submit
}
