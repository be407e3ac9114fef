/*
 * Turns a kept favourite back into message content. The item's `type` picks the case, its
 * `content` supplies the main text or address, and `extras` supplies the rest. A missing item or
 * an unlisted type gives undefined, which callers must handle.
 */
import { imgUrl } from '@/common/pictures/address'
import { asText, asFields, asNumber, asTexts } from '@/common/data/parse'
import type { FavouriteItem, FavouriteSource } from '../messages/api'
import { readShareCard, type Content } from '../messages/content'

/** A kept item as the content of a message. Its `extras` come from a stranger's message, so each field is checked. */
export function readFavourite(item: FavouriteItem | undefined): Content<FavouriteSource> | undefined {
  const text = asText(item?.content)
  const extras = asFields(item?.extras)
  const kind = item?.type
  switch (kind) {
    case 'text':
      return { kind, text }
    case 'image':
      // The item holds a single address, so it serves all three sizes, and no dimensions are read
      // from it.
      return { kind, url: text, middleUrl: text, smallUrl: text, width: 0, height: 0 }
    case 'video': {
      const cover = asText(extras.coverUrl)
      // An empty cover stays empty instead of going through `imgUrl`.
      return { kind, url: text, cover: cover && imgUrl(cover), width: 0, height: 0 }
    }
    case 'voice':
      return { kind, url: text, second: asNumber(extras.second), secondText: asText(extras.length) }
    case 'file':
      // `path` wins over `fileUrl`, and the kept text becomes the name when `extras` has none.
      return {
        kind,
        name: asText(extras.name) || text,
        url: asText(extras.path) || asText(extras.fileUrl),
        size: asNumber(extras.size),
      }
    case 'location':
      return {
        kind,
        name: asText(extras.name),
        address: asText(extras.address),
        latitude: asNumber(extras.latitude),
        longitude: asNumber(extras.longitude),
      }
    case 'share':
      return { kind, card: readShareCard(extras.shareData) }
    case 'merge':
      return {
        kind,
        title: asText(extras.title),
        abstractList: asTexts(extras.abstractList),
        compatibleText: asText(extras.compatibleText),
        mid: asText(extras.mid),
      }
    default:
      return undefined
  }
}
