/*
 * Serves the web pages that live beside the app: the download page, articles, a login form and the
 * customer-service page with its script. Importing the module also puts the rule pages and a
 * background picture into the CDN's `documents`, so that part needs no request to this router.
 * Pages written here share the frame and styles of webPage, while the service page is a complete
 * document of its own. Two addresses only lead back to the app or to the sandbox.
 */
import { Hono } from 'hono'
import serviceDocument from '../../../docs/serviceDesk.html?raw'
import serviceDesk from './serviceDesk.js?raw'
import { findArticle, texts } from '../../areas/account/articles'
import { documents } from '../cdn'
import { servicePage } from '../../core/otherName'
import { Refusal } from '../../core/refuse'

/**
 * Wraps a piece of HTML in a full page for a phone's width. `body` is inserted as markup, so it
 * may hold a script, as the `/web/html/h5/` page does to carry the hash over to the app.
 */
export const webPage = (title: string, body: string) => `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<style>
  body { margin: 0; padding: 20px; color: #1f2329; font: 16px/1.8 -apple-system, 'PingFang SC', 'Noto Sans CJK SC', sans-serif }
  h1 { margin: 4px 0 20px; font-size: 22px; line-height: 1.4 }
  h2 { margin: 28px 0 8px; font-size: 18px }
  ol, ul { padding-left: 1.4em }
  li { margin-bottom: 8px }
  img { max-width: 100% }
  table { border-collapse: collapse; font-size: 14px }
  td, th { padding: 8px; border: 1px solid #e4e6ea; text-align: left; vertical-align: top }
  input, button { box-sizing: border-box; width: 100%; height: 44px; margin-top: 12px; padding: 0 12px; border: 1px solid #d5d8dd; border-radius: 8px; font: inherit }
  button { color: #fff; background: #e8442e; border: 0 }
</style>
${body}
</html>`

// The glob is eager and raw: the files are read as strings when the module loads, and each page is
// built once. A text with the mark `x` is stored under `common/rule/x.html`.
for (const { mark, title, content } of texts(
  import.meta.glob<string>('./rule/*.html', { query: '?raw', import: 'default', eager: true }),
))
  documents.set(`common/rule/${mark}.html`, { type: 'text/html', text: webPage(title, `<h1>${title}</h1>${content}`) })

/** The background of the download page. */
documents.set('zozive_daz/static/hbhl/downBg.png', {
  type: 'image/svg+xml',
  text: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 750 1600"><defs><linearGradient id="a" x2="0" y2="1"><stop stop-color="#ff8a5c"/><stop offset="1" stop-color="#e8442e"/></linearGradient></defs><path fill="url(#a)" d="M0 0h750v1600H0z"/><circle cx="610" cy="470" r="60" fill="#ffe3b0" opacity=".8"/><path fill="#fff" opacity=".14" d="M0 900l230-330 150 190 130-150 240 290v700H0z"/><path fill="#fff" opacity=".1" d="M0 1080l300-260 450 330v450H0z"/><g fill="#fff" text-anchor="middle" font-family="sans-serif"><text x="375" y="250" font-size="72" font-weight="600">澄岫视界</text><text x="375" y="330" font-size="30">澄岫数字新消费生活生态服务平台</text></g></svg>`,
})

/** The web site. */
export const web = new Hono()
  .get('/web/', call =>
    call.html(
      webPage(
        '澄岫视界',
        '<h1>下载澄岫视界</h1><p>购物、聊天、直播和本地生活，都在一个应用里。</p><a href="/"><button>打开应用</button></a>',
      ),
    ),
  )
  // The link of an invitation or a code, in a browser. This site may not write the app's storage; the panel may.
  .get('/web/outside', call => call.redirect(`/sandbox/follow${new URL(call.req.url).search}`))
  .get('/web/html/h5/', call =>
    call.html(webPage('澄岫视界', `<script>location.replace('/' + location.hash)</script>`)),
  )
  .get('/web/html/rich-text.html', call => {
    try {
      // The lookup gets the whole query as an object and decides itself which parameters count.
      const { title, content } = findArticle(call.req.query())
      return call.html(webPage(title, `<h1>${title}</h1>${content}`))
    } catch (error) {
      // A refusal is an expected answer, so its message becomes a readable page with status 404.
      // Any other error is thrown on, so that a fault in the code doesn't look like a missing
      // article.
      if (error instanceof Refusal) return call.html(webPage('澄岫视界', `<p>${error.msg}</p>`), 404)
      throw error
    }
  })
  .get('/web/admin/index/login', call =>
    call.html(
      webPage(
        '管理后台',
        '<h1>管理后台</h1><form><input placeholder="账号"><input type="password" placeholder="密码"><button type="button">登录</button></form>',
      ),
    ),
  )
  .get(servicePage, call => call.html(serviceDocument))
  .get('/web/service.js', call => call.body(serviceDesk, 200, { 'content-type': 'text/javascript; charset=utf-8' }))
