/*
 * Defines the seeded headlines with one helper per form: an article in HTML, a series of drawn
 * slides, or a link to a web page. The helpers for slides and links also register what they make
 * with the CDN while the list is being built, so importing the module is enough for the paths to
 * work. The position in the list matters, because ids are counted from it.
 */
import { documents, emojiPictures } from '../../../services/cdn'
import { webPage } from '../../../services/web'
import { addBanner, type Hue } from '../art'

emojiPictures.set('zozive_daz/static/log.png', 'newspaper')

export interface HeadlineSeed {
  title: string
  /**
   * Decides how content is read: a list of paths for image, markup for html, one path for the
   * types that end in _url.
   */
  type: string
  /** CDN paths of pictures, HTML, or the CDN path of a web page. */
  content: string[] | string
  cover?: string
  /**
   * Either true or left out, so readers must treat a missing value as false.
   */
  isVital?: true
}

/**
 * Text that starts with < passes through as markup and the rest is wrapped: an h2 line stays as it
 * is, while a plain sentence becomes a paragraph. Nothing is escaped, so a plain line must not
 * contain characters that HTML would interpret.
 */
const paragraphs = (texts: string[]) => texts.map(text => (text.startsWith('<') ? text : `<p>${text}</p>`)).join('')

/**
 * Given no emoji, it makes no picture path, and the headline goes out without a cover.
 */
const article = (title: string, emoji: string, ...texts: string[]): HeadlineSeed => ({
  title,
  type: 'html',
  content: paragraphs(texts),
  cover: emoji && `pic/${emoji}.png`,
})

/**
 * Slides are numbered from 1, so member yields member1.png to member3.png. The name must differ
 * between series, or their pictures would share paths. No cover is set; a caller that wants one
 * spreads the result and adds it.
 */
const series = (name: string, title: string, hue: Hue, ...slides: [emoji: string, ...lines: string[]][]) => ({
  title,
  type: 'image',
  content: slides.map(([emoji, ...lines], at) => addBanner(`headlines/${name}${at + 1}.png`, hue, emoji, lines)),
})

function link(name: string, type: string, title: string, ...texts: string[]): HeadlineSeed {
  // The same path is the key of the stored page and the headline's content, which is how the
  // address sent to the app leads to this page. Each link needs its own name.
  const content = `headlines/${name}.html`
  documents.set(content, { type: 'text/html', text: webPage(title, `<h1>${title}</h1>${paragraphs(texts)}`) })
  return { title, type, content }
}

/** The latest first; the ids count from 1. */
export const headlineSeeds: HeadlineSeed[] = [
  article(
    '平台年度报告发布',
    'newspaper',
    '过去一年，有一千二百家小店在澄岫开张，其中七成在县城和乡镇。感谢每一位下单、留言和提意见的朋友。',
    '<h2>这一年的三件事</h2>',
    '<ol><li>农产品从下单到发货，平均快了十一个小时。</li><li>社群办了三千多场线下活动，最小的一场只有四个人。</li><li>九间社区书屋开了门，借出图书两万册。</li></ol>',
    '<h2>明年的打算</h2>',
    '把售后处理的时间再缩短一半，让字更大、步骤更少，家里的老人也能自己用。',
  ),
  {
    ...series(
      'member',
      '一图看懂会员新权益',
      'honey',
      ['crown', '会员新权益', '三项升级，下月起生效'],
      ['ticket', '每月四张券', '月初自动到账', '全场通用，可与会员价同享'],
      ['delivery-truck', '退货免运费', '每年十二次', '上门取件，不用垫付'],
    ),
    cover: 'pic/crown.png',
  },
  link(
    'tea',
    'inside_url',
    '澄岫社群走进云岭茶山，共话春茶采摘',
    '清晨六点，四十位社群伙伴跟着茶农上了山。',
    '一芽一叶，四斤鲜叶才得一斤干茶。大家忙了一上午，合起来刚够泡三壶。',
  ),
  article(
    '开春好物节今日开启，会员价低至五折',
    '',
    '今天起连续七天，春茶、蜂蜜和时令水果每天上午十点上新。',
    '满 199 元减 30 元，优惠在结算时自动扣除。',
  ),
  link(
    'library',
    'outside_url',
    '洱海边的第三家社区书屋开门了',
    '书屋由一间旧粮仓改成，三千册书全部来自居民捐赠。',
    '每天九点开门，借书不收押金。',
  ),
  series('checkout', '新版下单更快：常买的店铺可以一起结算', 'sunset', [
    'shopping-cart',
    '一起结算',
    '多家店铺，只付一次',
  ]),
  article(
    '研学中心新课上线，周末带孩子认识野生菌',
    'mushroom',
    '课程共三讲，由植物园的老师带着辨认二十种常见菌子。',
    '<blockquote>不认识的不采，拿不准的不吃。</blockquote>',
  ),
  article('关于清明假期发货时间的说明', '', '假期三天照常接单，生鲜商品节后第一天统一发出，其余商品四十八小时内发货。'),
  // A type that only a later version of the app can open.
  { title: '店主访谈：一把铜壶用十年', type: 'audio', content: '' },
  article('第二届乡村摄影展开始征稿', 'camera', '用手机拍的也欢迎。每人限投五张，请附上一句话，说说照片里的人。'),
  article('冷链专线开通，松茸隔日可达', 'delivery-truck', '每天下午四点从香格里拉发车，首批覆盖十八个城市。'),
  article('社区书屋招募周末志愿者', 'books', '每次半天，负责整理书架和给孩子们讲故事，可在书屋前台报名。'),
  ...[
    series(
      'fraud',
      '谨防冒充客服的诈骗电话',
      'sunset',
      ['shield', '谨防诈骗', '客服不会索要验证码', '也不会要求您转账'],
      ['telephone-receiver', '拿不准怎么办', '先挂断电话', '再到应用内联系客服'],
    ),
    series('upkeep', '系统维护通知', 'lake', [
      'hammer-and-wrench',
      '系统维护',
      '每月首个周二 2:00 至 4:00',
      '期间暂停充值与提现',
    ]),
    series('rules', '社群公约修订说明', 'tea', ['handshake', '社群公约', '不刷屏，不私下交易', '有分歧先找群主']),
  ].map(notice => ({ ...notice, isVital: true as const })),
]
