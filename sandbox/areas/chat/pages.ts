/*
 * Gives sample visits to two chat pages, as a function because the video's address is built with
 * the caller's origin.
 */
import type { PageSample } from '../../core/pages'
import { picture } from '../../core/people'
import { film } from '../../services/cdn/films'

export const pages = (origin: string): PageSample[] => [
  { route: 'pages/chat/mail/shareList', as: '13800000001', query: { forwardCount: 1 } },
  { route: 'pages/chat/video/video', query: { url: picture(film('sunset', { seconds: 12 }).path, origin) } },
]
