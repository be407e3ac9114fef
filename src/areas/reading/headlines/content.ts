import type { Headline } from './api'

/* A link may lead to the page of another type than the headline's. */
export const picturesOf = ({ content }: Headline) => (Array.isArray(content) ? content : [])
export const textOf = ({ content }: Headline) => (typeof content === 'string' ? content : '')

const routes = {
  inside_url: 'pages/notice/webNvue',
  outside_url: 'pages/notice/webNvue',
  html: 'pages/notice/rich',
  image: 'pages/notice/detail',
} as const
/** Undefined for an unknown type. */
export const routeOf = ({ type }: Headline) => new Map(Object.entries(routes)).get(type)
