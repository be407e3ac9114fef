/*
 * Lists, shows, deletes and edits the caller's favourites. Each action starts from
 * `ownFavourites`, which narrows the shared table to one user, so another user's id is refused
 * just like an unknown one. Records leave through `view`, which drops the owner and turns the time
 * into text.
 */
import type { FavouriteRecord } from '@/areas/chat/favourites/api'
import { pageOf, type Context, type Handlers } from '../../../core/handlers'
import { refuse } from '../../../core/refuse'
import { dateOf, day } from '../../../core/time'
import { prepareChats } from '../../../services/chat'
import { favourites, filledList, type Favourite } from '../records'

/**
 * Keyed by the requested type. A type without an entry lets all favourites through, because `??
 * true` steps in for undefined but not for a filter's false.
 */
const filters: Record<string, (favourite: Favourite) => boolean> = {
  1: ({ updatedAt }) => Date.now() - updatedAt < 7 * day,
  2: ({ source }) => source === 'image' || source === 'video',
  3: ({ source }) => source === 'voice',
  4: ({ source }) => source === 'share',
  5: ({ source }) => source === 'location',
  6: ({ source }) => source === 'file',
}

/** The content of pictures, films and voices is an address, which nobody searches for. */
const searchedText = ({ source, title, sub_title, content }: Favourite) =>
  [title, sub_title, ['image', 'video', 'voice'].includes(source) ? '' : content[0]?.content].join('\n').toUpperCase()

const view = ({ id, source, title, sub_title, content, updatedAt }: Favourite): FavouriteRecord => ({
  id,
  source,
  title,
  sub_title,
  content,
  updated_at_text: dateOf(updatedAt),
})

function ownFavourites(context: Context) {
  const { user } = context
  // Comes before the table is read, so that rows it may add are found by the same call.
  prepareChats(context)
  return favourites.filter(({ userId }) => userId === user.id)
}
const ownFavourite = (id: string, context: Context) =>
  ownFavourites(context).find(favourite => String(favourite.id) === id) ?? refuse('收藏不存在')

export const favouriteActions = {
  'chat_collect/index': ({ type, keyword = '', page }, context) => {
    const found = ownFavourites(context)
      .filter(
        favourite => (filters[type]?.(favourite) ?? true) && searchedText(favourite).includes(keyword.toUpperCase()),
      )
      .toSorted((a, b) => b.updatedAt - a.updatedAt || b.id - a.id)
    // `view` comes after sorting, since it replaces the numeric `updatedAt` that the order needs.
    return pageOf(found.map(view), page)
  },
  'chat_collect/detail': ({ id }, context) => view(ownFavourite(id, context)),
  'chat_collect/delete': ({ id }, context) => {
    favourites.remove(ownFavourite(id, context))
    return null
  },
  'chat_collect/update': ({ id, content }, context) => {
    // Changes the stored row in place. The new time moves it to the top of the list and back into
    // the seven-day filter.
    Object.assign(ownFavourite(id, context), { content: filledList(content), updatedAt: Date.now() })
    return null
  },
} satisfies Partial<Handlers>
