/*
 * Answers the search for people to add and the list of service accounts. The search joins everyone
 * but the caller with generated neighbours, filters by one word and pages the result. The
 * `serviceDesk` rows feed both the list and the simulated accounts that reply, and importing
 * `./seed` registers the chat seeds as a side effect.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { people, picture } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { accountOf } from '../../../services/chat'
import { simulatedAccounts } from '../../../services/chat/accounts'
import { neighbours } from '../neighbours'
import './seed'

/**
 * The position matters: row 0 is listed as `service_1` and looked up as id 1, so a row put in the
 * middle renumbers those after it.
 */
const serviceDesk = [
  { nickname: '客服小岫', avatar: 'pic/woman-office-worker.png', subject: '订单和售后' },
  { nickname: '客服小澄', avatar: 'pic/man-technologist.png', subject: '账号和钱包' },
  { nickname: '商家服务', avatar: 'pic/convenience-store.png', subject: '开店和经营' },
]
simulatedAccounts.set('service', id => {
  const agent = serviceDesk[id - 1]
  return agent && { ...agent, answer: () => `您好，我是${agent.nickname}，${agent.subject}的问题都可以问我[微笑]` }
})

export const contactActions = {
  'chat_friend/addSearchIndex': ({ page, keyword }, { user, test, origin }) => {
    // A missing or blank keyword ends here, as an empty string is falsy. Upper case on both sides
    // lets "sunny" find "Sunny晴天".
    const word = keyword?.trim().toUpperCase() || refuse('请输入手机号或昵称')
    const others = people.filter(({ id }) => id !== user.id).map(row => ({ ...row, account: accountOf(row, test) }))
    const found = [...others, ...neighbours(400)]
      .filter(({ mobile, nickname }) => mobile === word || nickname.toUpperCase().includes(word))
      .map(({ account, nickname, avatar }) => ({ im_account: account, nickname, avatar: picture(avatar, origin) }))
    return pageOf(found, page, 15)
  },
  'im/serviceIndex': (_, { origin }) => ({
    data: serviceDesk.map(({ nickname, avatar }, at) => ({
      account: `service_${at + 1}`,
      nickname,
      avatar: picture(avatar, origin),
    })),
  }),
} satisfies Partial<Handlers>
