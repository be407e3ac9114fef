import type { PageSample } from '../../core/pages'

export const pages = (origin: string): PageSample[] => [
  { route: 'pages/chat/video/video', query: { url: `${origin}/static/money.mp3` } },
]
