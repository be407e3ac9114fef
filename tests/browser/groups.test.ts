import { expect, test } from 'vitest'
import { openPhone } from './phone.ts'

const top = '.page:not(.under)'
const pages = '#/pages/chat/groupChat'

test('three phones found a group, let each other in, fill a list, vote, search and dissolve it', async () => {
  const owner = await openPhone(`${pages}/creatGroup`, { as: 'demo@example.com' })
  const on = ({ page }: typeof owner) => page.locator(top)
  const openSettings = (phone: typeof owner) => phone.tap(on(phone).getByLabel('more'))
  async function openEntry(phone: typeof owner, entry: string) {
    await phone.tap(on(phone).getByLabel('更多功能'))
    await phone.tap(on(phone).getByRole('button', { name: entry, exact: true }))
  }

  for (const text of ['林间小鹿', '青禾', '完成']) await owner.tap(text)
  await owner.see('demo的群...(3)')
  const id = new URLSearchParams(owner.page.url().split('?').at(-1)).get('id')
  await openSettings(owner)
  await owner.tap('进入群聊需向管理员申请')
  await owner.tap('群二维码')
  await on(owner).getByAltText('群二维码').waitFor()
  await owner.page.goBack()

  const applicant = await openPhone(`${pages}/joinGroup?id=${id}&sid=9`, { as: '13800000005' })
  await applicant.tap('加入群聊')
  await applicant.page.getByPlaceholder('加入群聊申请原因').fill('想一起读书')
  await applicant.tap('发送')
  await on(owner).getByLabel('有新申请').waitFor()
  for (const text of ['待处理申请', '全选', '同意']) await owner.tap(text)
  await owner.see('群聊设置(4)')

  await owner.tap('群管理员')
  await owner.tap(on(owner).getByLabel('添加管理员'))
  await owner.tap(on(owner).getByRole('checkbox', { name: '林间小鹿' }))
  await owner.tap('完成')
  await owner.see('·修改群聊名称')
  await owner.page.goBack()
  await owner.see('群聊设置(4)')
  await owner.page.goBack()

  const admin = await openPhone(`${pages}/chat?id=${id}`, { as: '13800000002' })
  await openSettings(admin)
  await admin.see('待处理申请')
  await admin.tap('群聊名称')
  await on(admin).getByLabel('修改群聊名称').fill('夜读会')
  await admin.tap('完成')
  await owner.see('夜读会(4)')
  await admin.tap('群公告')
  await on(admin).getByPlaceholder('填写群公告').fill('周五在玉洱路见')
  await admin.tap('完成')
  await admin.tap('发布')
  await admin.see('群聊设置(4)')
  await admin.page.goBack()

  await openEntry(owner, '接龙')
  await owner.tap(on(owner).getByRole('button', { name: '发送' }))
  await admin.tap('参与接龙')
  await admin.see('由demo发起接龙，参与接龙目前共1人')
  await admin.tap(on(admin).getByRole('button', { name: '发送' }))
  await owner.see('2. 林间小鹿')

  await openEntry(admin, '投票')
  await admin.tap('发起投票')
  await on(admin).getByPlaceholder('投票标题').fill('读哪本')
  for (const [at, book] of ['边城', '呼兰河传'].entries()) await on(admin).getByPlaceholder('选项').nth(at).fill(book)
  for (const text of ['截止日期', String(new Date().getFullYear() + 1), '确认', '完成']) await admin.tap(text)
  for (const text of ['读哪本', '边城', '投 票']) await owner.tap(text)
  await owner.see('100%')
  await owner.page.goBack()

  await on(admin).getByLabel('消息').fill('地址是玉洱路 88 号')
  await admin.tap('发送')
  await openSettings(owner)
  await owner.tap('查找聊天记录')
  await on(owner).getByPlaceholder('搜索').fill('88')
  await owner.tap(on(owner).locator('time'))
  await on(owner).getByRole('log').getByText('地址是玉洱路 88 号').waitFor()
  await openSettings(owner)
  await owner.tap('解散群聊')
  await owner.tap('确定')
  await admin.see('该群已被解散')
  await expect.poll(() => owner.page.url()).not.toContain('/chat/')
})

test('of 2,000 members only those near the screen are in the document', async () => {
  const { page, see } = await openPhone(`${pages}/delMember?id=20001`, { as: '13800000001' })
  await see('群聊成员（2000）')
  await see('陈掌柜')
  expect(await page.getByRole('checkbox').count()).toBeLessThan(40)
})
