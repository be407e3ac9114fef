/*
 * Keeps the comments on videos and answers the calls that list, add and like them. Comments and
 * replies share one table and differ by `parentId`; `threadOf` picks either kind for the handlers
 * here and for the counts in the video lists. Each handler first goes through `requireVideo` or a
 * comment's own video, so what a viewer may not see can't be commented on either.
 */
import { pageOf, type Handlers } from '../../core/handlers'
import { people, picture } from '../../core/people'
import { refuse } from '../../core/refuse'
import { table } from '../../core/tables'
import { dateTime, minute } from '../../core/time'
import { regulars } from '../live/audience'
import { seedVideos } from './seed'
import { requireVideo } from './videos'

interface StoredComment {
  id: number
  /**
   * Set on replies too, as `threadOf` compares it for both kinds.
   */
  videoId: number
  /** The comment that it replies to. */
  parentId?: number
  authorId: number
  content: string
  /**
   * Ids of users, each at most once, so the length is the number of likes.
   */
  likedBy: number[]
  at: number
}

const remarks = [
  '隔着屏幕都觉得好',
  '已经下单了，等快递',
  '这是在哪里拍的？下个月想带家里人去看看，有没有推荐的路线',
  '看了三遍，太治愈了',
  '求背景音乐的名字',
  '回购第三次了，品质一直很稳',
  '什么时候开直播呀',
  '学到了，周末就试试',
  '大理真是个好地方',
]
const answers = ['同问', '我也这么觉得', '谢谢喜欢，常来坐坐', '上周刚去过，值得', '蹲一个后续']

/** Oldest first. The newest video has three pages of comments, and the newest of these two pages of replies. */
export const comments = table<StoredComment>('video comments', () => {
  const all: StoredComment[] = []
  // Appends `count` rows with running ids. The id picks author, text and likes: 10 takes the
  // second remark, and its likes leave out the first four regulars. Rows are nine minutes apart,
  // so 47 comments end 7 h 3 min after the video, well before now, as the newest seeded video is
  // more than two days old.
  function add(count: number, texts: string[], place: { videoId: number; parentId?: number; at: number }) {
    for (let i = 0; i < count; i++) {
      const id = all.length + 1
      const [authorId, content] = [regulars[id % regulars.length]!, texts[id % texts.length]!]
      all.push({
        ...place,
        id,
        authorId,
        content,
        likedBy: regulars.slice(id % 6),
        at: place.at + (i + 1) * 9 * minute,
      })
    }
  }
  // Not the table, which may hold a newly published video by now.
  const seeded = seedVideos().filter(({ isPrivate }) => !isPrivate)
  // Oldest video first, which makes the last of `seeded` the newest.
  for (const { id: videoId, at } of seeded) {
    const isNewest = videoId === seeded.at(-1)!.id
    add(isNewest ? 47 : videoId % 5, remarks, { videoId, at })
    // The first video, 1, gets one comment, so there is a last row from the start. Video 5 gets
    // none (5 % 5), and the last row then belongs to an earlier video; the check below keeps
    // replies from being hung on it.
    const parent = all.at(-1)!
    if (parent.videoId === videoId)
      add(isNewest ? 26 : videoId % 3, answers, { videoId, parentId: parent.id, at: parent.at })
  }
  return all
})

/** A video's comments, or the replies to one of them. Newest first. */
export const threadOf = (videoId: number, parentId?: number) =>
  comments.filter(comment => comment.videoId === videoId && comment.parentId === parentId).reverse()

export const commentActions = {
  'video/getVideoCommentsListById': ({ id, video_comments_id, page, page_size }, { visitor, origin }) => {
    // Without a comment's id the parent is `undefined`, which picks the top-level comments.
    const thread = threadOf(requireVideo(id, visitor).id, Number(video_comments_id) || undefined)
    const rows = thread.map(({ id, videoId, authorId, content, likedBy, at }) => ({
      video_comments_id: id,
      nickname: people.get(authorId)!.nickname,
      avatar: picture(people.get(authorId)!.avatar, origin),
      createtime: dateTime(at).slice(5, 16),
      content,
      likenum_int: likedBy.length,
      is_like: !!visitor && likedBy.includes(visitor.id),
      commentnum: threadOf(videoId, id).length,
    }))
    return pageOf(rows, page, Number(page_size))
  },
  'video/addComment': ({ id, pid, content }, { user }) => {
    const videoId = requireVideo(id, user).id
    // Looks among the top-level comments of this video alone, so a reply to a reply is refused and
    // threads stay two levels deep.
    const parent = pid ? (threadOf(videoId).find(one => String(one.id) === pid) ?? refuse('评论不存在')) : undefined
    if (!content || content.length > 200) refuse('评论须为1至200字')
    const added = comments.add({
      videoId,
      parentId: parent?.id,
      authorId: user.id,
      content,
      likedBy: [],
      at: Date.now(),
    })
    return { id: added.id }
  },
  'video/likeVideoComment': ({ id }, { user }) => {
    const comment = comments.get(id) ?? refuse('评论不存在')
    // Called for its refusal: a comment can't be liked once its video is gone or hidden from the
    // user.
    requireVideo(comment.videoId, user)
    // A toggle: if leaving the user out shortens the list, they had liked it and the like is
    // withdrawn; otherwise it is added.
    const others = comment.likedBy.filter(userId => userId !== user.id)
    comment.likedBy = others.length < comment.likedBy.length ? others : [...others, user.id]
    return null
  },
} satisfies Partial<Handlers>
