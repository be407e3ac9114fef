import { pageOf, type Handlers } from '../../../core/handlers'
import { picture } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { neighbour } from '../../chat/neighbours'
import { honourBanner, honourCover } from '../art'

const banners = [
  honourBanner('trophy', '年度荣誉榜', '致敬每一位同行者', ['#f2613f', '#d9261c']),
  honourBanner('glowing-star', '社群之星', '为你身边的榜样加油', ['#f6b73c', '#e8742e']),
  honourBanner('sheaf-of-rice', '助农先锋', '把山里的好物带给更多人', ['#4fb477', '#1f8a5b']),
]

/** The last category has no entries yet. */
const categories = [
  { id: 1, image: honourCover('trophy', '年度合伙人'), size: 24 },
  { id: 2, image: honourCover('glowing-star', '社群之星'), size: 8 },
  { id: 3, image: honourCover('sheaf-of-rice', '助农先锋'), size: 5 },
  { id: 4, image: honourCover('sports-medal', '新锐店主'), size: 0 },
]
const titles = ['金奖', '银奖', '铜奖']

const honours = table('honours', () =>
  categories.flatMap(({ id: category, size }) =>
    Array.from({ length: size }, (_, place) => {
      const id = category * 100 + place
      return { id, category, title: titles[place] ?? '', likes: Math.round(4200 / (place + category)) }
    }),
  ),
)

export const honour = {
  'honor_top/home': (_, { origin }) => ({
    banner: banners.map(path => picture(path, origin)),
    cate_list: categories.map(({ id, image }) => ({ id, image: picture(image, origin) })),
  }),
  'honor_top/index': ({ page, cate_id }, { origin }) => {
    const rows = honours
      .filter(({ category }) => String(category) === cate_id)
      .map(({ id, title, likes }) => {
        const { nickname, avatar } = neighbour(id)
        return { id, title, name: nickname, image: picture(avatar, origin), like_count: likes }
      })
    return pageOf(rows, page)
  },
  'honor_top/like': ({ id }) => {
    const entry = honours.get(id) ?? refuse('榜单不存在')
    entry.likes++
    return null
  },
} satisfies Partial<Handlers>
