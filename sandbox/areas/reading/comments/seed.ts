/*
 * Builds the starting comments and likes from short tuples. The thread table assigns whole lists
 * or slices of them to books, chapters and stories, and seedComments flattens these into rows with
 * ids and times. seedLikes then takes the finished rows, because its like counts are worked out
 * from their ids.
 */
import { hour } from '../../../core/time'
import type { Like, StoredComment } from './tables'

type Remark = [user: number, content: string]
/**
 * A flat tuple: the author and text of the opening comment, followed by its replies as further
 * pairs.
 */
type Seed = [...Remark, ...replies: Remark[]]

/**
 * Other books reuse this list by position: book 2 takes the third to sixth entries, book 3 the
 * seventh and eighth. Inserting or moving an entry changes their threads too.
 */
const reviews: Seed[] = [
  [
    2,
    '年轻时读过一遍，只记住了情节。今年陪父亲住院，夜里守在床边又翻开它，才发现好处全在那些不起眼的闲笔里：一顿饭，一场雨，一句没有说完的话。读到后来舍不得快，每晚只许自己看一章，看完就关灯，躺着把那几句话再想一遍。出院那天刚好读完，像送走了一位老朋友。',
    [3, '写得真好，祝叔叔身体健康。'],
    [4, '我也是过了四十才读出味道。'],
    [5, '被你说动了，今晚就开始读。'],
    [2851, '一晚一章，这个办法好。'],
  ],
  [
    4,
    '放在茶室里，客人等位时常常一翻就是半个钟头。',
    [2, '下回去坐坐。'],
    [5, '哪家茶室？'],
    [4, '古城南门进来第二条巷子。'],
  ],
  [5, '文字干净，没有一句多余的话。'],
  [2851, '字号调大以后，我母亲也能自己读了。', [3, '夜间模式也很舒服。']],
  [2852, '开头有些慢，耐心过了前三章就放不下了。'],
  [3, '好书。'],
  [2853, '读书会这个月选的就是它，二十个人读出了二十种意思。'],
  [2854, '通勤路上读完的，坐过了两回站。'],
  [2855, '希望以后能加上注释，有些典故要另外去查。'],
  [8, '已经推荐给班上的学生了。'],
  [2856, '合上书想给老家打个电话。'],
  [1, '第二遍比第一遍更好看。'],
]

const chapterComments: Seed[] = [
  [2, '开篇这几句，读一次喜欢一次。'],
  [3, '在公交车上看到这里，忍不住念出了声。'],
  [2852, '结尾收得真利落。'],
  [4, '记下了，明天讲给店里的伙计听。'],
]

const storyComments: Seed[] = [
  [
    2,
    '看哭了。能把一件小事认认真真做这么多年，本身就很了不起。',
    [4, '谢谢你，有空来坐坐。'],
    [3, '同感，看完心里很暖。'],
    [2853, '我是看着他们一步步走过来的。'],
    [5, '坚持最难。'],
  ],
  [3, '照片拍得真好，是在哪里拍的？', [4, '就在巷口。'], [3, '下个月去看看。'], [2854, '早上八点的光最好。']],
  [5, '向你们学习。'],
  [
    2851,
    '我们社群也遇到过差不多的难处。最难的那半年，是几位老邻居轮流来帮忙才撑过去的，现在想起来，比挣了多少钱都值得记着。',
    [2852, '远亲不如近邻。'],
  ],
  [2852, '期待下一篇。'],
  [2853, '转给家里人看了。'],
  [2854, '平平淡淡的，却读了两遍。'],
  [2855, '原来身边就有这样的人。'],
  [2856, '下次活动算我一个。'],
  [8, '写得真实，不像宣传稿。'],
  [1, '给你们加油！'],
]

/** Book 1 and story 1 have more than a page; many of the others have none. A chapter's id is its book's × 1000 + n. */
const threads: [StoredComment['kind'], subject: number, Seed[]][] = [
  ['book', 1, reviews],
  ['book', 2, reviews.slice(2, 6)],
  ['book', 3, reviews.slice(6, 8)],
  ['section', 1001, chapterComments],
  ['section', 1002, chapterComments.slice(1, 3)],
  ['section', 2001, chapterComments.slice(0, 1)],
  ['story', 1, storyComments],
  ['story', 2, storyComments.slice(4, 7)],
  ['story', 4, storyComments.slice(7, 9)],
]

/**
 * Ids depend only on the order of the threads, so a second call yields the same ids. The likes
 * table relies on this, as it seeds from a call of its own.
 */
export function seedComments() {
  const rows: StoredComment[] = []
  for (const [kind, subject, seeds] of threads)
    seeds.forEach(([user, content, ...replies], index) => {
      // Taken before the push and kept, because the replies need it as their parent while rows
      // grows.
      const id = rows.length + 1
      // Opening comments lie 7 hours apart, the third 21 hours back, and replies follow at
      // one-hour steps. The first comment of a thread has room for seven replies before their
      // times would pass the present.
      const at = Date.now() - (index + 1) * 7 * hour
      rows.push({ id, kind, subject, user, content, at })
      replies.forEach(([user, content], later) =>
        rows.push({ id: rows.length + 1, kind, subject, parent: id, user, content, at: at + (later + 1) * hour }),
      )
    })
  return rows
}

/** None comes from a shared account, so each of those can still like everything once. */
export function seedLikes(comments: StoredComment[]): Like[] {
  const fans = [2851, 2852, 2853, 2854, 2855, 2856]
  // Chapters and stories get as many likes as their thread has openings, and book threads add
  // none. A comment's count comes from its id: 1 gives 5, 3 gives 1 and 7 gives 0.
  const liked = [
    ...threads.flatMap(([kind, subject, { length }]) => (kind === 'book' ? [] : [{ kind, subject, count: length }])),
    ...comments.map(({ id, kind }) => ({ kind: `${kind}_comment` as const, subject: id, count: (id * 5) % 7 })),
  ]
  // Taking fans from the front gives each target distinct users and caps it at six, so story 1
  // with its eleven openings gets six likes.
  return liked
    .flatMap(({ kind, subject, count }) => fans.slice(0, count).map(user => ({ kind, subject, user })))
    .map((like, index) => ({ id: index + 1, ...like }))
}
