/*
 * Computes the statistics of one member: sales by amount and by count, community growth, a table
 * by goods, and daily charts. Each request first passes the asked id through visibleId, which
 * refuses anybody but the user and their community. The sales are then filtered by period, grouped
 * by goods and reduced to a figure. Nothing is stored, so each answer reflects the current members
 * and sales.
 */
import type { BlockQuery, ChartQuery } from '@/areas/agent/statistics/api'
import { groupBy } from '../../../core/rows'
import type { Context, Handlers, Texts } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { picture, type Person } from '../../../core/people'
import { inPeriod } from '../../../core/period'
import { refuse } from '../../../core/refuse'
import { dateOf, dateTime, day } from '../../../core/time'
import { beansFor } from '../beans'
import { profileOf } from './actions'
import { communityOf, levels, members, visibleId } from './members'
import { byGoods, directSales, totalOf, totalSales, type Sale } from './sales'

const amountOf = (sales: Sale[]) => yuan(totalOf(sales, 'amount'))
const countOf = (sales: Sale[]) => totalOf(sales, 'count')

const salesIn = (user: Person, { user_id, time_value }: Texts<BlockQuery>) =>
  totalSales(visibleId(user, user_id)).filter(({ at }) => inPeriod(time_value, at))
/**
 * figureOf gets the sales of one goods and returns the fields to add to its row, so the amount and
 * count lists share this code. Goods without sales in the given rows don't appear.
 */
const goodsList = <Figure>(sales: Sale[], origin: string, figureOf: (sales: Sale[]) => Figure) =>
  byGoods(sales).map(([goods, own]) => ({
    goods_thumb: picture(goods.pictures[0]!, origin),
    goods_name: goods.title,
    ...figureOf(own),
  }))

/** One chart for each goods that has ever been sold. */
const charts =
  <Figure>(figureOf: (sales: Sale[]) => Figure) =>
  ({ user_id, goods_id, time_value }: Texts<ChartQuery>, { user }: Context) => {
    // Only these three lengths pass; an empty or non-numeric value matches none and is refused.
    const length = [7, 30, 90].find(days => days === Number(time_value)) ?? refuse('时间范围不正确')
    // Oldest first and ending today: with 7 days, index 0 is six days ago and index 6 is today.
    const days = Array.from({ length }, (_, index) => dateOf(Date.now() - (length - 1 - index) * day))
    // An empty goods_id keeps all goods. The sales aren't cut to the time range, so goods last
    // sold before it still get a chart, of zeros.
    const sold = byGoods(totalSales(visibleId(user, user_id))).filter(
      ([{ id }]) => !goods_id || id === Number(goods_id),
    )
    return {
      goods_list: sold.map(([goods, sales]) => {
        const byDay = groupBy(sales, ({ at }) => dateOf(at))
        // Walks the days and not the sales, so a day without sales still gets its point, from an
        // empty list. Sales outside the range are never looked up.
        const date_list = days.map(date => ({ title: date.slice(5), ...figureOf(byDay.get(date) ?? []) }))
        return { goods_id: goods.id, goods_name: goods.title, date_list }
      }),
    }
  }

export const statisticsActions = {
  'share_stat/userHome': ({ user_id }, { user, origin }) => {
    const id = visibleId(user, user_id)
    // visibleId lets users see themselves even if they aren't in the members table; they then get
    // the current time as their registration.
    return { user: { ...profileOf(id, origin), reg_at: dateTime(members.get(id)?.joinedAt ?? Date.now()) } }
  },
  'share_stat/userSgAmountStat': (query, { user, origin }) => {
    const sales = salesIn(user, query)
    return {
      total_sg_amount: amountOf(sales),
      goods_list: goodsList(sales, origin, own => ({ sg_amount: amountOf(own) })),
    }
  },
  'share_stat/userSgPfmStat': (query, { user, origin }) => {
    const sales = salesIn(user, query)
    return { total_sg_pfm: countOf(sales), goods_list: goodsList(sales, origin, own => ({ sg_pfm: countOf(own) })) }
  },
  'share_stat/userSgCountStat': ({ user_id, time_value }, { user }) => {
    // The comma puts an empty start before the given period, so this counts those who joined by
    // its end, not just within it.
    const joined = communityOf(visibleId(user, user_id)).filter(({ joinedAt }) => inPeriod(`,${time_value}`, joinedAt))
    // Filtered from the joined members, so at no level can the added count exceed the total.
    const added = joined.filter(({ joinedAt }) => inPeriod(time_value, joinedAt))
    return {
      total_sg_count: joined.length,
      add_total_sg_count: added.length,
      level_list: levels.map((name, index) => ({
        name,
        sg_count: joined.filter(({ level }) => level === index).length,
        add_sg_count: added.filter(({ level }) => level === index).length,
      })),
    }
  },
  'share_stat/pfmStatIndex': ({ user_id, time_value, keyword }, { user }) => {
    const id = visibleId(user, user_id)
    // An empty keyword matches every title, so then the period alone decides.
    const fits = ({ goods, at }: Sale) => goods.title.includes(keyword.trim()) && inPeriod(time_value, at)
    // Keyed by the goods object itself, which works because the direct sales are among the total
    // sales and share their goods objects.
    const direct = new Map(byGoods(directSales(id).filter(fits)))
    // Goods bought only by the member or by people further down have no entry in the map and show
    // 0 as direct figures. Beans are rounded up once per sum: two sales of 1000 cents make 51
    // beans, not twice 26.
    return byGoods(totalSales(id).filter(fits)).map(([goods, sales]) => ({
      goods_name: goods.title,
      total_pfm_count: countOf(sales),
      total_pfm_amount: beansFor(totalOf(sales, 'amount')),
      one_pfm_count: countOf(direct.get(goods) ?? []),
      one_pfm_amount: beansFor(totalOf(direct.get(goods) ?? [], 'amount')),
    }))
  },
  'share_stat/userSgPfmChart': charts(sales => ({ sg_pfm: countOf(sales) })),
  'share_stat/userSgAmountChart': charts(sales => ({ sg_amount: amountOf(sales) })),
} satisfies Partial<Handlers>
