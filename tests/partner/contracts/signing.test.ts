import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { waitingContracts } from '../../../sandbox/areas/chat/notices/table'
import { approvals } from '../../../sandbox/areas/partner/contracts/approvals'
import { signatures } from '../../../sandbox/areas/partner/contracts/signatures'
import { isAt } from '../../support/address'
import { openApp, pause, settle, shopper } from '../../support/app'
import { holdReply } from '../../support/holdReply'
import { loseReply, refuseOnce } from '../../support/presets'

type App = Awaited<ReturnType<typeof openApp>>
const home = '#/pages/tabBar/index'
const entry = '#/pages/tools/contract/contractDetail'
const nameField = () => screen.getByPlaceholderText<HTMLInputElement>('请输入姓名')
const documentsOpened = ({ asked }: App) => asked.filter(({ kind }) => kind === 'openDocument')
const signaturesOf = (realname: string) => signatures.filter(signature => signature.realname === realname)

async function read(app: App) {
  app.answers.openDocument = 'opened'
  await app.tap(/本人已详细全面阅读/)
  await app.tap('签署')
  await app.tap('继续')
  await app.see('提交')
}
async function submit(app: App, name?: string) {
  if (name) await app.type('请输入姓名', name)
  await app.tap('提交')
  await app.tap('确认')
}

test('a partner reads, ticks and signs, and is back at his application, which shows the review', async () => {
  const app = await openApp('#/pages/tools/partner/detail?id=7', { as: shopper })
  await app.tap('重新签约')
  await app.tap('签署')
  await app.see('请先阅读并勾选同意')
  await read(app)
  await app.tap('提交')
  await app.see('请填写姓名')
  await app.type('请输入姓名', '沐青')
  await app.tap('提交')
  await app.see('请确认输入的姓名沐青是否正确')
  await app.tap('确认')
  await app.see('签约审核中')
  expect(app.sentTo('contract/fillSubmit')).toEqual([
    { id: '30', realname: '沐青', ts: expect.stringMatching(/^\d{10}$/), fill_id: '', type: '2', type_id: '7' },
  ])
  expect(app.sent.filter(({ action }) => /contractFill|applyFlowUpdate/.test(action))).toEqual([])
  expect(documentsOpened(app)).toHaveLength(1)
})

test.each([
  ['id=1', { type: '0', type_id: '', ts: '', fill_id: '' }, 1],
  ['id=31&fid=8&source=comp', { type: '1', fill_id: '8' }, 0],
])('entered with %s, it ends at the home tab even if the PDF doesn’t open', async (query, fields, invitations) => {
  const app = await openApp(`${entry}?${query}`, { as: '13800000003' })
  await read(app)
  app.answers.openDocument = 'unavailable'
  await submit(app, '周小满')
  await app.see('下载失败')
  await isAt(home)
  expect(app.sentTo('contract/fillSubmit')).toMatchObject([fields])
  expect(waitingContracts.all).toHaveLength(invitations)
})

test('a card with a name fixes it; a failed report is repeated without signing again', async () => {
  const chat = '#/pages/chat/chat/chat?username=users_3021'
  const app = await openApp(chat, { as: '13800000005' })
  await app.tap('活动场地使用协议')
  await read(app)
  expect(nameField()).toMatchObject({ value: '陈建国', readOnly: true })
  refuseOnce('approval/applyFlowUpdate', '审批系统繁忙')
  await submit(app)
  await app.see('审批系统繁忙')
  expect(documentsOpened(app)).toEqual([])
  await pause()
  await submit(app)
  await isAt(chat)
  expect(app.sentTo('contract/fillSubmit')).toHaveLength(1)
  expect(approvals.get(77)!.fill).toBe(signaturesOf('陈建国')[0]!.id)
})

test('a signing without an answer keeps the name and isn’t repeated by itself', async () => {
  const app = await openApp(`${entry}?id=1`, { as: shopper })
  await read(app)
  loseReply('contract/fillSubmit')
  await submit(app, '沐青')
  await app.see('没有收到签署结果')
  await pause()
  expect(app.sentTo('contract/fillSubmit')).toHaveLength(1)
  await submit(app)
  await app.see('上次提交可能已经成功，仍要再次提交吗？')
  await app.tap('再次提交')
  await app.see('您已签署过该合同，请勿重复签署')
  expect(signaturesOf('沐青')).toHaveLength(1)
})

test.each([
  ['at once', true],
  ['by the next tap', false],
])('a partner whose signing got no answer ends at his application, which has it, %s', async (_, canLook) => {
  const app = await openApp('#/pages/tools/partner/detail?id=7', { as: shopper })
  await app.tap('重新签约')
  await read(app)
  loseReply('contract/fillSubmit')
  if (!canLook) refuseOnce('partner_apply/detail', '系统繁忙')
  await submit(app, '沐青')
  if (!canLook) {
    await app.see('没有收到签署结果')
    await pause()
    await submit(app)
  }
  await app.see('签约审核中')
  expect(app.sentTo('contract/fillSubmit')).toHaveLength(1)
  expect(documentsOpened(app)).toHaveLength(1)
})

test('whoever goes back before the answer is still reported, but nothing opens or closes over him', async () => {
  const app = await openApp(`${entry}?id=32&aid=77`, { as: '13800000005' })
  await read(app)
  const reply = holdReply('contract/fillSubmit')
  await submit(app, '陈建国')
  await reply.handled
  app.back()
  await app.see('签署')
  await reply.deliver()
  await settle()
  expect(approvals.get(77)!.fill).toBeDefined()
  expect(documentsOpened(app)).toEqual([])
  await app.see('签署')
})

test('a refused contract ends at the home tab', async () => {
  const app = await openApp(`${entry}?id=1&ts=1700000000`, { as: shopper })
  await app.see('合同链接已过期，请联系对方重新分享')
  await app.tap('确定')
  await isAt(home)
})

test('a contract that didn’t load can’t be signed', async () => {
  const app = await openApp(`${entry}?id=1`, { as: shopper, prepare: () => loseReply('contract/fillDetail') })
  await app.see('没有加载出来')
  await app.gone('签署')
  await app.tap('重新加载')
  await app.see('签署')
})
