/*
 * Lists, adds, deletes and collects the stickers a user keeps, and publishes two ready-made packs.
 * The handlers share one table in which a row ties a picture path to its owner, and they check the
 * request before they change a row. The packs skip the table: they are built while the module
 * loads and stored as one JSON document.
 */
import type { StickerPack } from '@/areas/chat/composer/api'
import type { Handlers } from '../../core/handlers'
import { picture, type Person } from '../../core/people'
import { refuse } from '../../core/refuse'
import { table } from '../../core/tables'
import { documents } from '../../services/cdn'

const bare = (emoji: string) => `pic/${emoji}.png?bare`

/** The stickers that users have added. */
const stickers = table<{ id: number; userId: number; path: string }>('chat stickers', () => [
  { id: 1, userId: 1, path: bare('sunflower') },
  { id: 2, userId: 1, path: bare('panda') },
  { id: 3, userId: 2, path: bare('deer') },
  { id: 4, userId: 1402, path: bare('sloth') },
])
/**
 * Listing, the limit and deletion go through this filter, so they see just the caller's own rows.
 */
const stickersOf = (user: Person) => stickers.filter(({ userId }) => userId === user.id)

export const stickerActions = {
  'chat_emoji/index': (_, { user, origin }) => ({
    data: stickersOf(user)
      .toReversed()
      .map(({ id, path }) => ({ id, content: picture(path, origin) })),
  }),
  'chat_emoji/add': ({ contents }, { user }) => {
    const paths: string[] = JSON.parse(contents)
    if (!paths.length) refuse('请选择图片')
    // The whole batch counts: with 298 stored, two more fit, while three are refused before one is
    // added.
    if (stickersOf(user).length + paths.length > 300) refuse('最多添加300个表情')
    for (const path of paths) stickers.add({ userId: user.id, path })
    return null
  },
  'chat_emoji/delete': ({ ids }, { user }) => {
    // The search covers the caller's rows only, so another user's sticker id is refused like an
    // unknown one.
    stickers.remove(stickersOf(user).find(({ id }) => String(id) === ids) ?? refuse('表情不存在'))
    return null
  },
  'chat_emoji/collect': ({ id }, { user }) => {
    // Looks through the whole table, because a collected sticker may belong to somebody else. The
    // path goes into a new row, so it stays when the first owner deletes his.
    const { path } = stickers.get(id) ?? refuse('表情不存在')
    if (stickersOf(user).some(own => own.path === path)) refuse('该表情已添加')
    stickers.add({ userId: user.id, path })
    return null
  },
} satisfies Partial<Handlers>

function pack(name: string, captions: Record<string, string>): StickerPack {
  // The inner `name` is a face's caption and hides the pack's name, which is used again below.
  const face = Object.entries(captions).map(([emoji, name]) => ({ url: bare(emoji), name }))
  // The first face doubles as the thumbnail, so a pack needs at least one caption.
  return { name, thumb: face[0]!.url, face }
}
const packs = [
  pack('猫咪日常', {
    'grinning-cat': '早上好',
    'cat-with-tears-of-joy': '笑死我了',
    'smiling-cat-with-heart-eyes': '好喜欢',
    'cat-with-wry-smile': '我懂',
    'kissing-cat': '么么哒',
    'weary-cat': '吓一跳',
    'crying-cat': '委屈',
    'pouting-cat': '生气了',
  }),
  pack('吃点什么', {
    'steaming-bowl': '嗦碗米线',
    dumpling: '吃饺子',
    'bubble-tea': '奶茶续命',
    'pot-of-food': '火锅走起',
    mushroom: '菌子上市',
    shortcake: '来块蛋糕',
  }),
]
documents.set('zozive_daz/static/js/face.json', { type: 'application/json', text: JSON.stringify(packs) })
