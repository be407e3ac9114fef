/*
 * Gathers the points requests: tasks, statement, grid draw and top-up. A top-up opens a bill, and
 * the points are added when that bill is paid.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { changeBalance, openBill, whenPaid, yuan } from '../../../core/money'
import { people } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { dateTime } from '../../../core/time'
import { statementOf } from '../../wallet/history'
import { gridActions } from './grid'
import { tasksOf } from './tasks'

// A point costs one cent.
whenPaid.points = (_, bill) => changeBalance(people.get(bill.user)!, 'points', bill.amount, '积分充值')

export const pointsActions = {
  ...gridActions,
  'integral_task/getIntegralTaskList': (_, { user }) => tasksOf(user),
  'user_money/integralIndex': ({ page }, { user }) =>
    pageOf(
      statementOf(user, 'points').map(({ why, at, amount }) => ({
        memo: why,
        created_at: dateTime(at),
        money: amount > 0 ? `+${amount}` : String(amount),
      })),
      page,
      20,
    ),
  'recharge/integralPayInfo': ({ pay_type, pay_amount, amount }, { user }) => {
    // Allows whole numbers from 1 to 9999999 without leading zeros.
    if (!/^[1-9]\d{0,6}$/.test(amount)) refuse('充值数量有误')
    // The price sent along has to match as text, for 250 points the result of yuan(250). The
    // number of points then serves as the cents of the bill.
    if (pay_amount !== yuan(Number(amount))) refuse('充值金额有误')
    return openBill(user, Number(amount), 'points', user.id, pay_type === 'wechat' ? 'wxpay' : 'alipay')
  },
} satisfies Partial<Handlers>
