import { openPhone } from './phone.ts'

export async function openAs(as: string, start: string) {
  const phone = await openPhone(start, { as })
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
