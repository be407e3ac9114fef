import type { Handlers } from '../../core/handlers'
import { picture } from '../../core/people'
import { autoAnswers } from '../../services/phone/cards'
import { refuse } from '../../core/refuse'

/** Removes the source file's line breaks, since a rich-text editor would not send them. */
const oneLine = (html: string) =>
  html.replace(/(>?)\s*\n\s*(<?)/g, (_, end: string, start: string) => end + (end || start ? '' : ' ') + start)

/** Parses article files. The file name is the article's `mark`, and each file starts with a `<title>`. */
export const texts = (files: Record<string, string>) =>
  Object.entries(files).map(([path, text], at) => {
    const [, title = '', content = ''] = /^<title>(.*?)<\/title>\s*(.*)$/s.exec(text)!
    return { id: at + 1, mark: /(\w+)\.html$/.exec(path)![1]!, title, content: oneLine(content) }
  })

const articles = texts(import.meta.glob<string>('./texts/*.html', { query: '?raw', import: 'default', eager: true }))
export const findArticle = ({ id, title, mark }: { id?: string; title?: string; mark?: string }) =>
  articles.find(article => article.mark === mark || String(article.id) === id || article.title === title) ??
  refuse('文章不存在')

autoAnswers.advertisingId = (_, { id }) => `5d0c9e7a-${String(id).padStart(4, '0')}`

const collected = (what: string, when: string, count: number, value: string, jump_key: Jump = '') => [
  { title: '使用目的', value: what, jump_key: '' as const },
  { title: '使用场景', value: when, jump_key: '' as const },
  { title: '收集情况', value: `用户提供，已收集${count}条`, jump_key: '' as const },
  { title: '信息内容', value, jump_key },
]
type Jump = '' | 'user_order_list' | 'user_address' | 'location'

export const articleActions = {
  'article/getArticleByTitle': wanted => {
    const { title, content } = findArticle(wanted)
    return { title, content }
  },
  'common/contactUs': (_, { origin }) => {
    const icon = (name: string) => `${picture(`pic/${name}.png`, origin)}?bare`
    return {
      contact_us_list: [
        {
          icon: icon('office-building'),
          name: '公司地址',
          sub_name: '',
          value: '云南省大理州大理市下关街道洱河北路18号',
        },
        { icon: icon('speech-balloon'), name: '微信公众号', sub_name: '搜索', value: '澄岫视界' },
        { icon: icon('handshake'), name: '商务合作', sub_name: '邮箱', value: 'business@example.com' },
        { icon: icon('love-letter'), name: '意见与建议', sub_name: '邮箱', value: 'hello@example.com' },
      ],
      contact_us_service: { icon: icon('telephone'), tel: '400-000-0001', work_time: '周一至周日 9:00 - 21:00' },
    }
  },
  'user/collectList': (_, { user }) => [
    {
      title: '用户基本信息',
      content: collected('完善个人资料', '注册、编辑资料', 2, `${user.nickname}，${user.mobile || user.email}`),
    },
    { title: '订单信息', content: collected('完成交易与售后', '下单、退款', 6, '查看订单', 'user_order_list') },
    { title: '收货地址', content: collected('配送商品', '下单、管理地址', 2, '查看地址', 'user_address') },
    { title: '位置信息', content: collected('推荐附近的店铺和活动', '浏览本地生活', 1, '查看位置', 'location') },
    { title: '唯一设备标识', content: collected('保障账号安全', '登录、支付', 1, '') },
  ],
} satisfies Partial<Handlers>
