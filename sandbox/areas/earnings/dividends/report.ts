import { pageOf, type Handlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { sum } from '../../../core/rows'
import { dateOf, dateTime, day } from '../../../core/time'
import { inPeriod } from '../../../core/period'
import { amountOf, buyerView, companies, groupSales, hasId, isPartner, levelOf, salesOf, settledAt } from '../sales'
import type { Product } from '../sales'
import { dividendOf, dividendsOf, earnedBy, holdingsOf, piecesOf, salesIn, withdrawableIn } from './holdings'

const companiesOf = (user: Person) => (isPartner(user) ? companies : [])
const heldIn = (user: Person, shopId: string) => holdingsOf(user).filter(({ company }) => String(company.id) === shopId)

const summary = (user: Person, held: Product[]) => ({
  can_withdraw_amount: yuan(withdrawableIn(user, held)),
  total_earn: yuan(earnedBy(user, held)),
  goods_options: held.map(({ id, name }) => ({ key: id, value: name })),
})

export const dividendReport = {
  'dividend_stat/home': (_, { user }) => {
    const yesterday = dateOf(Date.now() - day)
    const earned = sum(dividendsOf(user), ({ at, cents }) => (inPeriod(yesterday, at) ? cents : 0))
    return { ...summary(user, holdingsOf(user)), yesterday_earn: yuan(earned) }
  },
  'dividend_stat/companyIndex': (_, { user, origin }) => {
    const rows = companiesOf(user).map(({ id, name, logo }) => ({ id, name, thumb: picture(logo, origin) }))
    return pageOf(rows, '1', 20)
  },
  'dividend_stat/goodsIndex': ({ keyword = '' }, { user, origin }) => {
    const rows = holdingsOf(user)
      .filter(({ name }) => name.includes(keyword))
      .map(({ id, name, image, price }) => ({ id, name, thumb: picture(image, origin), vip_price: yuan(price) }))
    return pageOf(rows, '1', 20)
  },
  'dividend_stat/companyHome': ({ shop_id }, { user }) => {
    const { name } = companiesOf(user).find(({ id }) => String(id) === shop_id) ?? refuse('您未参股该企业')
    const held = heldIn(user, shop_id)
    const sales = salesIn(user, held)
    const quarter = sales.filter(({ at }) => at > Date.now() - 90 * day)
    return {
      ...summary(user, held),
      company: { name },
      global_pfm_count: piecesOf(sales),
      ...(quarter.length > 0 && { quarter_assess_stat: { pfm_count: piecesOf(quarter) } }),
    }
  },
  'dividend_stat/companyGoodsIndex': ({ shop_id, keyword }, { user }) => {
    const rows = heldIn(user, shop_id)
      .filter(({ name }) => name.includes(keyword))
      .map(product => ({
        goods_name: product.name,
        stat_arr: [
          { title: '分红比例', value: '5%' },
          { title: '销售业绩', value: piecesOf(salesIn(user, [product])) },
          { title: '累计分红', value: yuan(earnedBy(user, [product])) },
          { title: '可提分红', value: yuan(withdrawableIn(user, [product])) },
        ],
      }))
    return pageOf(rows, '1')
  },
  'dividend_stat/companyGlobalPfmList': ({ page, keyword, shop_id }, { user, origin }) => {
    const rows = groupSales(salesIn(user, heldIn(user, shop_id)), ({ buyer }) => buyer)
      .map(sales => ({ user: buyerView(sales[0]!.buyer, origin), pfm_count: piecesOf(sales) }))
      .filter(row => row.user.nickname.includes(keyword))
      .toSorted((a, b) => b.pfm_count - a.pfm_count)
    return pageOf(rows, page, 15)
  },
  'dividend_stat/earnIndex': ({ page, date_value, goods_id, shop_id }, { user }) => {
    const dividends = dividendsOf(user).filter(
      ({ product, at }) => hasId(product, goods_id) && hasId(product.company, shop_id) && inPeriod(date_value, at),
    )
    const rows = dividends.map(({ product, cents, at }) => ({
      goods_name: product.name,
      shop_name: product.company.name,
      show_at: dateTime(at),
      dividend_amount_text: `+${yuan(cents)}`,
    }))
    return { ...pageOf(rows, page), total_dividend_amount: yuan(sum(dividends, ({ cents }) => cents)) }
  },
  'dividend_stat/orderIndex': ({ page, goods_id, status, date_value }, { user, origin }) => {
    const rows = salesOf(user)
      .filter(sale => {
        const at = status === '2' ? settledAt(sale) : sale.at
        return String(sale.product.id) === goods_id && at && inPeriod(date_value, at)
      })
      .map(sale => {
        const { image, name, price } = sale.product
        return {
          user: { ...buyerView(sale.buyer, origin), identity_text: levelOf(sale.buyer) },
          goods: { thumb: picture(image, origin), name, price: yuan(price), count: sale.count },
          created_at: dateTime(sale.at),
          settle_at: dateTime(settledAt(sale)),
          order_amount: yuan(amountOf(sale)),
          dividend_amount: yuan(dividendOf(sale)),
          status_text: settledAt(sale) ? '已入账' : '待结算',
          order_type_text: sale.buyer % 3 ? '商城订单' : '直播订单',
        }
      })
    return pageOf(rows, page)
  },
} satisfies Partial<Handlers>
