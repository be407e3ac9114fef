/*
 * Runs a points lottery in which a draw costs a fixed number of points and may pay some back at
 * once. Wins have no table of their own: the award log is read from the points statement by its
 * reason text.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { balanceOf, changeBalance } from '../../../core/money'
import { picture } from '../../../core/people'
import { unixTime } from '../../../core/time'
import { statementOf } from '../../wallet/history'
import { prizeDraw } from '../draw/prizes'

const drawPrice = 5

/**
 * Ids count from 0 here. The weights add up to 113, so they are not percentages.
 */
const prizes = (
  [
    [2, 'coin', 25],
    [0, 'four-leaf-clover', 35],
    [10, 'money-bag', 8],
    [1, 'coin', 25],
    [100, 'crown', 1],
    [5, 'red-envelope', 15],
    [50, 'gem-stone', 1],
    [20, 'wrapped-gift', 3],
    [88, 'sparkles', 0],
  ] as const
).map(([points, emoji, weight], id) => ({ id, title: points ? `${points}积分` : '谢谢参与', points, emoji, weight }))
export const gridDraw = prizeDraw('Points grid', () => prizes)

export const gridActions = {
  'user_draw/drawAward': (_, { user, origin }) => ({
    rule_description: [
      `1、每次抽奖消耗${drawPrice}积分，不限次数。`,
      '2、抽中的积分立即到账，可在积分明细中查看。',
      '3、已消耗的积分不予退还。',
    ],
    money_integral: balanceOf(user, 'points'),
    draw_award_config: gridDraw
      .shown()
      .map(({ title, emoji }) => ({ award_title: title, img: picture(`pic/${emoji}.png?bare`, origin) })),
  }),
  'user_draw/startDraw': (_, { user }) => {
    // With 12 points, the charge leaves 7 and a prize of 10 then makes 17.
    changeBalance(user, 'points', -drawPrice, '积分抽奖')
    const { id, title, points } = gridDraw.pick()
    // A prize of 0 points books nothing and so stays out of the award log. The log filters on this
    // exact reason, so the two texts have to stay the same.
    if (points) changeBalance(user, 'points', points, '抽奖获得')
    return { key: id, award_title: title, money_integral: balanceOf(user, 'points') }
  },
  'user_draw/getUserAwardLog': ({ page, page_size }, { user }) =>
    pageOf(
      statementOf(user, 'points')
        .filter(({ why }) => why === '抽奖获得')
        .map(({ amount, at }) => ({ award_title: `${amount}积分`, createtime: unixTime(at) })),
      page,
      Number(page_size) || 15,
    ),
} satisfies Partial<Handlers>
