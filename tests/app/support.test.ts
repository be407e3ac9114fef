import { expect, test } from 'vitest'
import { presets } from '../../sandbox'
import { openApp, settle, shopper } from '../support/app'
import { checkLogs, expectLog } from '../support/logs'
import { gone, see, tap } from '../support/screen'

test('hidden text is not seen, and a tap waits until its button is enabled', async () => {
  document.body.innerHTML = `<p hidden>好</p><div style="display: none">好</div><div class="under">好 <b>下面</b></div><button disabled>好</button>`
  const button = document.querySelector('button')!
  button.onclick = () => (button.textContent = '按过')
  await gone('下面')
  setTimeout(() => (button.disabled = false), 50)
  await tap('好')
  await see('按过')
})

test('a warning must be announced, and an announced one must come', () => {
  console.warn('[Vue warn]: Missing required prop')
  expect(checkLogs).toThrow('Missing required prop')
  expectLog('full')
  expect(checkLogs).toThrow('Never logged: full')
})

test('a chat call that waits for the login reaches the sandbox once, so it uses a preset once', async () => {
  const refusal = { action: 'getGroupList', does: 'code', code: 403, msg: '服务繁忙', ms: 0, times: 5 } as const
  await openApp('#/pages/chat/groupChat/groupChat', { as: shopper, prepare: () => presets.add(refusal) })
  await see('服务繁忙')
  await settle()
  expect(presets.all[0]?.times).toBe(4)
})
