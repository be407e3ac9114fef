import { pageOf, type Handlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { sum } from '../../../core/rows'
import { dateOf, dateTime, monthOf } from '../../../core/time'
import { inPeriod } from '../../../core/period'
import { amountOf, buyerView, companies, groupSales, hasId, isPartner, levelOf, products, salesOf } from '../sales'
import type { Product, Sale } from '../sales'

const serviceCompanies = companies.slice(0, 3)
const cooperatingGoods = products.filter(({ company }) => serviceCompanies.includes(company))
const communityGoods = cooperatingGoods.slice(0, 2)

const companySales = (user: Person) => salesOf(user).filter(({ product }) => cooperatingGoods.includes(product))
const companyShare = (sale: Sale) => Math.round(amountOf(sale) * 0.08)
const communityShare = (sale: Sale) => Math.round(amountOf(sale) * 0.03)

/** One for each company and month, the running month included. */
function settlements(sales: Sale[]) {
  const groups = groupSales(sales, ({ at, product }) => `${monthOf(at)} ${product.company.id}`)
  return groups.map(group => ({
    intro: `${group[0]!.product.company.name}服务收益`,
    range_at: [group.at(-1)!, group[0]!].map(({ at }) => dateOf(at)).join(' 至 '),
    value: `+${yuan(sum(group, companyShare))}`,
  }))
}

const goodsList =
  (goods: Product[]): Handlers['company_stat/goodsList'] =>
  ({ page, page_limit }, { user, origin }) => {
    const rows = goods.map(({ id, image, name, price }) => ({
      goods_id: id,
      goods_image: picture(image, origin),
      goods_name: name,
      price: yuan(price),
    }))
    return pageOf(isPartner(user) ? rows : [], page, Number(page_limit))
  }

export const company = {
  'company_stat/home': (_, { user }) => {
    if (!isPartner(user)) refuse('未签约服务公司')
    const sales = companySales(user)
    const thisMonth = sales.filter(({ at }) => monthOf(at) === monthOf(Date.now()))
    return {
      company: { name: '大理小满生态农业服务有限公司', is_virtual: 0 },
      month_income_amount: yuan(sum(thisMonth, companyShare)),
      total_income_amount: yuan(sum(sales, companyShare)),
    }
  },
  'company_stat/goodsList': goodsList(cooperatingGoods.slice(2)),
  'company_stat/promotionGoodsList': goodsList(communityGoods),
  'company_stat/companyList': ({ page, page_limit }, { user }) => {
    const rows = serviceCompanies.map(({ id, name }) => ({ company_id: id, company_name: name }))
    return pageOf(isPartner(user) ? rows : [], page, Number(page_limit))
  },
  'company_stat/settleLog': ({ page, date_value }, { user }) => {
    const sales = companySales(user).filter(({ at }) => inPeriod(date_value, at))
    return { ...pageOf(settlements(sales), page), income_amount: yuan(sum(sales, companyShare)) }
  },
  'company_stat/promotionLogList': ({ page, goods_id, date_value }, { user, origin }) => {
    const all = companySales(user).filter(({ product }) => String(product.id) === goods_id)
    const sales = all.filter(({ at }) => inPeriod(date_value, at))
    const rows = sales.map(sale => {
      const { nickname, avatar } = buyerView(sale.buyer, origin)
      const intro = `${nickname}购买${sale.count}件`
      return { icon: avatar, intro, created_at: dateTime(sale.at), value: `+${yuan(communityShare(sale))}` }
    })
    return {
      ...pageOf(rows, page),
      total_income_amount: yuan(sum(all, communityShare)),
      filter_income_amount: yuan(sum(sales, communityShare)),
    }
  },
  'company_stat/orderList': ({ page, keyword, date_value, goods_id, output_company_id }, { user, origin }) => {
    const rows = companySales(user)
      .filter(({ product }) => hasId(product, goods_id) && hasId(product.company, output_company_id))
      .filter(({ at }) => inPeriod(date_value, at))
      .map(({ buyer, product: { image, name, price }, count, at }) => ({
        buy_user: { ...buyerView(buyer, origin), level_text: levelOf(buyer) },
        goods: { goods_image: picture(image, origin), goods_name: name, price: yuan(price), goods_count: count },
        created_at: dateTime(at),
      }))
      .filter(({ buy_user, goods }) => `${buy_user.nickname} ${goods.goods_name}`.includes(keyword))
    return { ...pageOf(rows, page), total_goods_count: rows.length }
  },
} satisfies Partial<Handlers>
