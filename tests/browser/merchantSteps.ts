import { preview } from 'vite'
import { onTestFinished } from 'vitest'
import { openPhone } from './phone.ts'

/** For a test that checks or changes what the other tests share, such as people's money or a shop's goods. */
export async function ownSandbox() {
  const server = await preview({ logLevel: 'error', preview: { host: '127.0.0.1', port: 0 } })
  onTestFinished(() => server.close())
  return server.resolvedUrls!.local[0]!.replace(/\/$/, '')
}

export async function openAs(address: string, as: string, start: string) {
  const phone = await openPhone(start, { as, address })
  const { page, tap } = phone
  const top = page.locator('.page:not(.under)')
  return {
    ...phone,
    top,
    card: (text: string) => top.locator('article', { hasText: text }).first(),
    fill: (hint: string, text: string) => top.getByPlaceholder(hint).last().fill(text),
    go: (route: string) => page.evaluate(hash => (location.hash = hash), `#/pages/${route}`),
    async backTo(route: string) {
      await tap(top.getByLabel('返回').first())
      await page.locator(`.page:not(.under)[data-route$="${route}"]`).waitFor()
    },
    async tapAll(...texts: string[]) {
      for (const text of texts) await tap(text)
    },
  }
}
export type Phone = Awaited<ReturnType<typeof openAs>>
