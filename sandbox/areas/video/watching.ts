/*
 * Answers the calls for watching videos: the lists of all, a user's own and their liked ones, a
 * single video, and likes and shares. The lists go through `pageOfVideos`, which filters, reverses
 * and pages them before the rows are built.
 */
import { pageOf, type Context, type Handlers } from '../../core/handlers'
import { findPerson, type Person } from '../../core/people'
import { threadOf } from './comments'
import { isVisible, likeOf, likes, requireVideo, videos, videoView, type StoredVideo } from './videos'

/**
 * Joins the video's view with its count of top-level comments; replies aren't counted.
 */
const rowOf = (video: StoredVideo, { visitor, origin }: Context) => ({
  ...videoView(video, visitor, origin),
  commentnum: threadOf(video.id).length,
})

/** A page of those videos that the caller may see, newest first. */
function pageOfVideos(
  oldestFirst: (StoredVideo | undefined)[],
  { page, page_size }: { page: string; page_size: string },
  context: Context,
) {
  // `filter` gives a new array, so reversing it leaves the table's order alone.
  const visible = oldestFirst.filter(video => isVisible(video, context.visitor)).reverse()
  const found = pageOf(visible, page, Number(page_size))
  // Rows are built after paging, so likes and comments are counted just for the videos on the
  // page.
  return { ...found, data: found.data.map(video => rowOf(video, context)) }
}

/** The user whom a call asks about: without an id, the caller. */
export const askedUser = (user_id: string | undefined, caller: Person) => (user_id ? findPerson(user_id) : caller)

export const watchingActions = {
  'video/getVideoList': (paging, context) => pageOfVideos(videos.all, paging, context),
  'video/getVideoListByUserId': ({ user_id, ...paging }, context) => {
    const { id } = askedUser(user_id, context.user)
    const works = videos.filter(({ authorId }) => authorId === id)
    return pageOfVideos(works, paging, context)
  },
  'video/getUserLikeVideoByUserId': ({ user_id, ...paging }, context) => {
    const { id } = askedUser(user_id, context.user)
    // In the order of liking, so the latest like comes first, however old the video. A deleted
    // video yields `undefined`, which `pageOfVideos` drops.
    const liked = likes.filter(({ userId }) => userId === id).map(({ videoId }) => videos.get(videoId))
    return pageOfVideos(liked, paging, context)
  },
  'video/getSingleVideo': ({ id }, context) => rowOf(requireVideo(id, context.user), context),
  'video/likeVideo': ({ id }, { user }) => {
    const videoId = requireVideo(id, user).id
    // A second like adds no row, since `videoView` counts rows.
    if (!likeOf(user.id, videoId)) likes.add({ userId: user.id, videoId })
    return null
  },
  'video/deleteLikeVideoById': ({ id }, { user }) => {
    // Takes several ids split by commas and passes over those the user hasn't liked. The video
    // itself isn't checked, so a like can be withdrawn after it is gone.
    for (const like of id.split(',').map(videoId => likeOf(user.id, videoId))) if (like) likes.remove(like)
    return null
  },
  'video/videoShareNumAdd': ({ id }, { user }) => {
    // Raises the number on the stored row; who shared isn't kept, so repeated shares all count.
    requireVideo(id, user).shares++
    return null
  },
} satisfies Partial<Handlers>
