/*
 * Makes up numbered chat accounts as a crowd. Each field follows from the number alone, so the
 * same number gives the same neighbour on every call, whether it is looked up singly through
 * simulatedAccounts or built in a list.
 */
import { simulatedAccounts } from '../../services/chat/accounts'

/**
 * With 40 surnames and 19 given names, nicknames repeat after 760 numbers. Number 7 is 王嘉树.
 */
const surnames = [...'赵钱孙李周吴郑王冯陈褚卫蒋沈韩杨朱秦许何吕施张孔曹严华金魏陶姜谢邹苏潘葛范彭鲁韦']
const givenNames =
  '一诺 子墨 雨桐 思远 若溪 浩然 语嫣 嘉树 清妍 景行 知夏 云舒 星河 安然 沐阳 念初 南风 书瑶 望舒'.split(' ')
const faces = ['fox', 'panda', 'owl', 'koala', 'penguin', 'hamster', 'otter', 'tiger-face', 'frog']

/** The crowd has chat accounts only: thousands of rows would swamp every list of users. Number 7 is 13900000007. */
export const neighbour = (id: number) => ({
  account: `neighbour_${id}`,
  mobile: `139${String(id).padStart(8, '0')}`,
  nickname: surnames[id % surnames.length]! + givenNames[id % givenNames.length]!,
  avatar: `pic/${faces[id % faces.length]}.png`,
})
simulatedAccounts.set('neighbour', neighbour)

export const neighbours = (count: number) => Array.from({ length: count }, (_, at) => neighbour(at + 1))
export const neighbourAccounts = (count: number) => neighbours(count).map(({ account }) => account)
