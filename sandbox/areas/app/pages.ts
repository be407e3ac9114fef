/*
 * Builds sample visits to the default and web pages, as a function because their rule address
 * depends on the origin.
 */
import type { PageSample } from '../../core/pages'

const staff = '13800000003'

export function pages(origin: string): PageSample[] {
  // `web_title` takes it in Base64, the others as it is.
  const url = `${origin}/files/common/rule/integral.html`
  return [
    { route: 'pages/default-page/default' },
    { route: 'pages/default-page/blank', as: staff, query: { source: 'ticket', id: 1 } },
    { route: 'pages/web/web_rule', query: { url } },
    { route: 'pages/web/web_custom', query: { url } },
    { route: 'pages/web/web_title', query: { url: btoa(url) } },
    { route: 'pages/web/web_jl' },
  ]
}
