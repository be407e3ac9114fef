import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { isAt } from '../../support/address'
import { openApp, pause } from '../../support/app'
import { loseReply, refuseOnce } from '../../support/presets'
import { rowOf, tapOnCard } from '../../support/steps'

const issuer = { as: '13800000003' }
const openSigners = () => openApp('#/pages/tools/contract/memberList?id=1', issuer)
const reason = () => screen.getByPlaceholderText<HTMLTextAreaElement>('请输入审核理由').value
test('an issuer shares a contract under his own id, and finds its signers', async () => {
  const { see, gone, tap, type, back } = await openApp('#/pages/tools/contract/contractList', issuer)
  await tapOnCard('已签12单', '分享')
  expect(JSON.parse(localStorage.getItem('shareData')!).intro).toMatch(
    /^\{"sid":3,"ts":\d{10},"source":"","aid":"","name":"","fid":""\}$/,
  )
  await see('微信好友')
  back()
  await gone('微信好友')
  await tapOnCard('已签12单', '签署列表')
  await isAt('#/pages/tools/contract/memberList?id=1')
  await type('用户昵称', '尹')
  await tap('搜索')
  await see('尹红')
  await gone('何静')
})

test('the reason outlasts a closed popup and a refusal, and the next review starts empty', async () => {
  const { see, gone, tap, type, back, sentTo } = await openSigners()
  await tapOnCard('何静', '审核')
  await type('请输入审核理由', '姓名不符')
  await tap('是否再次签约')
  back()
  await gone('是否再次签约')
  await tapOnCard('何静', '审核')
  refuseOnce('contract/signAudit', '系统繁忙')
  await tap('拒绝')
  await see('系统繁忙')
  expect(reason()).toBe('姓名不符')
  await pause()
  await tap('拒绝')
  await gone('是否再次签约')
  await (await rowOf('何静')).findByAltText('已拒绝')

  await pause()
  await tap('审核')
  await tap('通过')
  await gone('审核')
  expect(sentTo('contract/signAudit').slice(1)).toEqual([
    { id: '101', audit_status: '2', audit_remark: '姓名不符', again: '1' },
    { id: '102', audit_status: '1', audit_remark: '', again: '0' },
  ])
})

test('after a review without an answer the list shows whether it arrived', async () => {
  const { gone, tap } = await openSigners()
  await tapOnCard('何静', '审核')
  loseReply('contract/signAudit')
  await tap('通过')
  await gone('是否再次签约')
  await (await rowOf('何静')).findByAltText('已通过')
})

test('a signed copy is a PDF of the contract’s sheets and the signature’s', async () => {
  const { asked } = await openSigners()
  await tapOnCard('杨帆', '预览合同')
  const { url } = await vi.waitFor(() => asked.find(({ kind }) => kind === 'openDocument')!.fields)
  const { PDFDocument } = await import('pdf-lib')
  const pdf = await PDFDocument.load(new Uint8Array(await (await fetch(url)).arrayBuffer()))
  expect([pdf.getPageCount(), pdf.getAuthor()]).toEqual([4, '杨帆'])
})
