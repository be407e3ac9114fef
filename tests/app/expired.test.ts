import { test } from 'vitest'
import { isAt } from '../support/address'
import { openApp } from '../support/app'

test.each(['tabBar/video', 'book/vip', 'free/vipCard', 'hbhl/goodsList', 'form/formCopy?id=1'])(
  'an expired login leaves its user on %s, which guests may read too',
  async page => {
    const userinfo = { token: 'expired', id: 1, nickname: '周小满' }
    await openApp(`#/pages/${page}`, { stored: { userinfo } })
    await isAt(page)
  },
)
