import type { HubItem } from '@/areas/activity/hub/api'
import { pageOf, type Handlers } from '../../../core/handlers'
import { picture } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { outingsForHub } from '../../spread/search'
import { activities, categories } from '../activities'
import { addBanner } from '../art'
import { camps } from '../camps'
import { sponsor } from '../catalogue'
import { contact, datesOf, inListOrder, nameAndCover, type Offer } from '../offers'

const banners = [
  addBanner('activity/hub-1.png', 300, 120, 'teacup-without-handle', '上茶山，采新茶', '云岭茶山一日行，正在报名'),
  addBanner('activity/hub-2.png', 300, 15, 'studio-microphone', '年度创业峰会', '两天，十二位实干家'),
  addBanner('activity/hub-3.png', 300, 210, 'trophy', '百日训练营', '给自己一百天'),
]

const itemOf = (offer: Offer, origin: string): HubItem => ({
  ...nameAndCover(offer, origin),
  ...datesOf(offer),
  type: 'coaches' in offer ? 2 : 0,
})

export const hubActions = {
  'activity/home': (_, { origin }) => ({
    activity_banner_list: banners.map(path => ({ imageurl: picture(path, origin) })),
    cate_list: categories.map(({ face, ...row }) => ({ ...row, thumb: picture(`pic/${face}.png?bare`, origin) })),
  }),
  'survey/hotIndex': ({ page }, { origin }) => {
    const open = inListOrder<Offer>([...activities.all, ...camps.all]).filter(({ status }) => status === 1)
    return pageOf(
      open.map(offer => itemOf(offer, origin)),
      page,
    )
  },
  'activity/search': ({ keyword }, { origin }) => {
    if (!keyword) refuse('请输入搜索内容')
    const fits = ({ name }: Offer) => [name, sponsor.name, contact.name].some(text => text.includes(keyword))
    const groups = categories.map(({ id, type, name }) => {
      if (type === 1) return { id, name, list: outingsForHub(keyword, origin).slice(0, 3) }
      const offers: Offer[] = type === 2 ? camps.all : activities.filter(({ category }) => category === id)
      const found = inListOrder(offers.filter(fits)).slice(0, 3)
      return { id, name, list: found.map(offer => itemOf(offer, origin)) }
    })
    return { data: groups.filter(({ list }) => list.length) }
  },
} satisfies Partial<Handlers>
