/*
 * Sample openings of the moments pages, including the publishing page with a picture, a video and
 * a shared card. It is a function because picture addresses need the origin.
 */
import type { PageSample } from '../../../core/pages'
import { picture } from '../../../core/people'

const as = '13800000001'
/**
 * Spread into three samples that differ in their query; `as const` keeps the route a literal type.
 */
const publishing = { route: 'pages/find/add-moment/add-moment', as } as const

/**
 * Detail id 26 is the newest seeded moment, since the seed numbers its 26 entries downwards.
 * Adding entries there changes which moment this opens.
 */
export const pages = (origin: string): PageSample[] => [
  { route: 'pages/find/moments/moments', as },
  { route: 'pages/find/momentsDetail/momentsDetail', as, query: { id: 26 } },
  { route: 'pages/find/momentsUser/momentsUser', as, query: { id: 1 } },
  { route: 'pages/find/momentsUser/momentsUser', as, query: { id: 4 } },
  { route: 'pages/find/message/message', as },
  { ...publishing, query: { posterUrl: picture('pic/tulip.png', origin) } },
  { ...publishing, query: { type: 'video' } },
  {
    ...publishing,
    query: { type: 'share' },
    stored: {
      shareData: {
        source: 'story',
        id: 1,
        title: '一家茶室的十年',
        image: picture('pic/teacup-without-handle.png', origin),
        intro: '社群故事',
        codeNew: '',
      },
    },
  },
]
