import type { PageSample } from '../../core/pages'
import { picture } from '../../core/people'
import { film } from '../../services/cdn/films'

const as = '13800000001'

export const pages = (origin: string): PageSample[] => [
  {
    route: 'pages/feedback/playVideo',
    as,
    query: { url: picture(film('teapot', { shape: 'wide' }).path, origin), isShare: 'true' },
  },
]
