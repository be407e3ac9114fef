/*
 * Describes the requests and page addresses of the company's income, as types only. The two
 * `declare module` blocks merge these entries into the shared `Api` and `PageInputs`, so that a
 * call's fields and reply follow from the action's name. Nothing here checks a reply at run time.
 * Rows reach the pages inside `PageOf`, with totals beside them where a log has any.
 */
import type { Id, PageOf } from '@/config/request'
import type { Figure, PeriodFields } from '../api'

/**
 * For lists that are read in one go: the overview sends page 1 with a limit of 1000, so entries
 * beyond that aren't asked for.
 */
type WholeList = { page: number; page_limit: number }
type LogPage = PeriodFields & { page: number }

declare module '@/config/request' {
  interface Api {
    'company_stat/home': { reply: CompanyIncome }
    'company_stat/goodsList': { send: WholeList; reply: PageOf<CompanyGoods> }
    'company_stat/promotionGoodsList': { send: WholeList; reply: PageOf<CompanyGoods> }
    'company_stat/companyList': { send: WholeList; reply: PageOf<{ company_id: Id; company_name: string }> }
    'company_stat/settleLog': { send: LogPage; reply: PageOf<Settlement> & { income_amount: Figure } }
    'company_stat/promotionLogList': {
      send: LogPage & { goods_id: Id }
      reply: PageOf<GoodsIncome> & { total_income_amount: Figure; filter_income_amount: Figure }
    }
    'company_stat/orderList': {
      /**
       * Narrows by goods or by company, matching the `gid` and `cid` of the order page's address.
       */
      send: LogPage & { keyword: string; goods_id: Id; output_company_id: Id }
      reply: PageOf<CompanyOrder> & { total_goods_count: Figure }
    }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/template/statistics/goodsIncomemx': { query: { id: Id } }
    /** The orders of one goods (`gid`) or of one company (`cid`); the other is empty. */
    'pages/template/statistics/companyOrder': { query: { gid: Id; cid: Id } }
  }
}

/**
 * The overview puts null in place of this record when the host answers with a code other than 200,
 * so its readers must allow for that.
 */
export interface CompanyIncome {
  /** `is_virtual` 1: the contract isn't signed yet. */
  company: { name: string; is_virtual: number }
  /** An estimate. */
  month_income_amount: Figure
  total_income_amount: Figure
}

/**
 * Shared by the goods list and the promotion goods list.
 */
export interface CompanyGoods {
  goods_id: Id
  goods_image: string
  goods_name: string
  /** The members' price. */
  price: Figure
}

export interface Settlement {
  intro: string
  /** The settled period, as text. */
  range_at: string
  value: Figure
}

export interface GoodsIncome {
  icon: string
  intro: string
  created_at: string
  value: Figure
}

/**
 * The buyer and the goods can each be null, so a row must be drawable without them.
 */
export interface CompanyOrder {
  buy_user: { avatar: string; nickname: string; level_text: string } | null
  goods: { goods_image: string; goods_name: string; price: Figure; goods_count: Figure } | null
  created_at: string
}
