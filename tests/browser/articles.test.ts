import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { expect, onTestFinished, test } from 'vitest'
import { openPhone } from './phone.ts'
import { sandboxAddress } from './sandbox.ts'

/** Opens an article with this content. */
async function openArticle(content: string) {
  const phone = await openPhone('#/pages/private/private')
  await phone.page.route('**/api/article/getArticleByTitle', call =>
    call.fulfill({ json: { code: 200, msg: '', data: { title: '文章', content } } }),
  )
  await phone.tap('隐私政策')
  await phone.see('文章')
  return phone
}

test('an article can neither run anything nor cover the app', async () => {
  const { page, see, tap } = await openArticle(`
    <style>header { display: none !important } .rich-text { position: fixed !important; inset: 0; z-index: 99999 }</style>
    <script>hacked = 1</script><img src="nowhere:" onerror="hacked = 2"><svg onload="hacked = 3"><script>hacked = 4</script></svg>
    <math><mtext><style><img src onerror="hacked = 5"></style></mtext></math><iframe srcdoc="<script>top.hacked = 6</script>"></iframe>
    <form action="//example.com"><input name="password"></form>
    <div class="fixed inset-0 z-99" id="app" aria-label="返回" data-to="pages/order/pay" style="position: fixed; inset: 0; z-index: 99999; background: #fff; margin: -900px; color: red">正文</div>
    <a href="javascript:hacked = 7">脚本链接</a>`)
  await see('正文')
  await tap('脚本链接')
  expect(await page.evaluate(() => 'hacked' in window)).toBe(false)
  expect(
    await page
      .locator('.rich-text')
      .locator('script, style, svg, math, iframe, form, input, [class], [id], [aria-label], [data-to]')
      .count(),
  ).toBe(0)
  expect(await page.getByText('正文').evaluate(text => getComputedStyle(text).position)).toBe('static')
  await tap(page.locator('.page:not(.under)').getByLabel('返回'))
  await see('隐私管理')
})

test('a link of an article opens no page of the app', async () => {
  const { page, see, tap } = await openArticle(
    '<a href="/pages/order/pay_result?order_id=1001">支付结果</a> <a href="ftp://example.com">别的链接</a>',
  )
  await tap('支付结果')
  await tap('别的链接')
  await see('这不是网页地址')
  expect(await page.locator('[data-route="pages/order/pay_result"]').count()).toBe(0)
})

/** Opens a foreign web page that at once redirects to a path on the app's own origin. */
async function redirectFrameTo(path: string) {
  const location = (await sandboxAddress()) + path
  const foreign = createServer((_, reply) => reply.writeHead(302, { location }).end())
  await once(foreign.listen(0, '127.0.0.1'), 'listening')
  onTestFinished(() => void foreign.close())
  const { port } = foreign.address() as AddressInfo
  const { page, tap } = await openArticle(`<a href="http://127.0.0.1:${port}/">网页</a>`)
  await tap('网页')
  return page
}

test('the app does not start in its own web view', async () => {
  const page = await redirectFrameTo('/#/pages/tabBar/user')
  await page.frameLocator('iframe').getByText('该页面无法在网页中打开').waitFor()
})

test.each(['/web/', '/files/common/rule/hbhl.html'])('%s cannot reach the storage from the web view', async path => {
  const page = await redirectFrameTo(path)
  await page.frameLocator('iframe').getByRole('heading').first().waitFor()
  await expect(page.frames().at(-1)!.evaluate('top.localStorage.length')).rejects.toThrow('SecurityError')
})

test('the gallery still runs in the frames of the sandbox', async () => {
  const { page } = await openPhone()
  await page.goto(`${await sandboxAddress()}/sandbox/pieces`)
  await page.frameLocator('iframe').first().locator('.page').waitFor()
})

test('a web page can’t read the app’s data, and going back returns to the page below', async () => {
  const site = `${await sandboxAddress()}/spy`
  const { page, see, tap } = await openArticle(`<a href="${site}">网页</a>`)
  await page.route(`${site}*`, call =>
    call.fulfill({
      contentType: 'text/html; charset=utf-8',
      body: `<a href="?next">下一页</a><script>try { document.write(parent.localStorage.length) } catch { document.write('看不到') }</script>`,
    }),
  )
  await tap('网页')
  const frame = page.frameLocator('iframe')
  await frame.getByText('看不到').waitFor()
  await frame.getByText('下一页').tap()
  await expect.poll(() => page.frames().at(-1)!.url()).toContain('next')
  await tap(page.locator('.page:not(.under)').getByLabel('返回'))
  await see('文章')
})

test.each(['javascript:alert(1)', 'data:text/html,1', 'file:///etc/hosts', ''])(
  'a URL that isn’t http(s) opens nothing: "%s"',
  async url => {
    const { page, see } = await openPhone(`#/pages/web/web_rule?url=${encodeURIComponent(url)}`)
    await see('这不是网页地址')
    expect(await page.locator('iframe').count()).toBe(0)
  },
)

test('the customer service keeps its chat in a storage of its own, out of reach of the app’s', async () => {
  const { page, tap, see } = await openPhone('#/pages/standalone/standalone')
  const chat = page.frameLocator('iframe').frameLocator('iframe')
  await chat.getByPlaceholder('请输入您的问题').fill('什么时候发货')
  await chat.getByText('发送').tap()
  await chat.getByText(/付款后48小时内发货/).waitFor()
  await expect(page.frames()[1]!.evaluate('top.localStorage.length')).rejects.toThrow('SecurityError')
  await tap(page.getByText('返回'))
  await see('商城')
  await page.goto(`${await sandboxAddress()}/#/pages/standalone/standalone`)
  await chat.getByText('什么时候发货').waitFor()
})
