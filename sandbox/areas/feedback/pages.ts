import type { PageSample } from '../../core/pages'
import { picture } from '../../core/people'
import { film } from '../../services/cdn/films'

const as = '13800000001'

export const pages = (origin: string): PageSample[] => [
  { route: 'pages/feedback/enter', as },
  { route: 'pages/feedback/feedback', as, query: { id: 5 } },
  { route: 'pages/feedback/message', as },
  { route: 'pages/feedback/complaintCate', as },
  { route: 'pages/feedback/complaint', as, query: { id: 1 } },
  { route: 'pages/feedback/complaintMsg', as },
  {
    route: 'pages/feedback/playVideo',
    as,
    query: { url: picture(film('teapot', { shape: 'wide' }).path, origin), isShare: 'true' },
  },
]
