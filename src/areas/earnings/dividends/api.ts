/*
 * Describes the requests, page addresses and records of the dividends, as types only. They merge
 * into the shared `Api` and `PageInputs`, which makes the action's name decide what is sent and
 * what comes back. The summary and the lists lead to a single company's figures, to the logs of
 * income and orders, and to withdrawing. Amounts typed `Figure` may be numbers or texts, so they
 * need converting before any sum or comparison.
 */
import type { Id, PageOf } from '@/config/request'
import type { Figure, GoodsOption, PeriodFields } from '../api'

declare module '@/config/request' {
  interface Api {
    'dividend_stat/home': { reply: DividendSummary & { yesterday_earn: Figure } }
    'dividend_stat/companyIndex': { reply: PageOf<ShareCompany> }
    'dividend_stat/goodsIndex': { send: { keyword?: string }; reply: PageOf<ShareGoods> }
    'dividend_stat/companyHome': { send: { shop_id: Id }; reply: CompanyDividends }
    'dividend_stat/companyGoodsIndex': { send: { shop_id: Id; keyword: string }; reply: PageOf<GoodsFigures> }
    'dividend_stat/companyGlobalPfmList': {
      /**
       * The user in a row can be null while its count is still there.
       */
      send: { page: number; keyword: string; shop_id: Id }
      reply: PageOf<{ user: { avatar: string; nickname: string } | null; pfm_count: Figure }>
    }
    'dividend_stat/earnIndex': {
      /**
       * Takes both a goods and a shop, so one log serves the income of all companies and that of a
       * single one.
       */
      send: PeriodFields & { page: number; goods_id: Id; shop_id: Id }
      reply: PageOf<Dividend> & { total_dividend_amount: Figure }
    }
    'dividend_stat/orderIndex': {
      /**
       * Unlike the income log, this one takes no shop but needs a status, and there is no value
       * for both statuses at once.
       */
      send: PeriodFields & { page: number; goods_id: Id; status: OrderStatus }
      reply: PageOf<DividendOrder>
    }
    'dividend_stat/withdrawIndex': { send: { page: number; keyword: string }; reply: PageOf<Holding> }
    'dividend_stat/withdraw': { send: { sid: Id } }
    'dividend_stat/withdrawLog': {
      /**
       * `value_text` is a text for display, not a `Figure` to calculate with.
       */
      send: { page: number }
      reply: PageOf<{ goods_name: string; created_at: string; value_text: string }>
    }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/bonusNew/bonusCompany': { query: { id: Id } }
    'pages/bonusNew/bonusGlobal': { query: { cid: Id } }
    /** `type` "day" starts with yesterday, the others with the present month or year. */
    'pages/bonusNew/bonusIncome': { query: { source: 'all' | 'company'; cid?: Id; type: 'day' | 'month' | 'year' } }
    'pages/bonusNew/bonusOrder': { query: { id: Id } }
  }
}

/**
 * The part common to the whole summary and to one company's: the former adds yesterday's earnings,
 * the latter the fields of `CompanyDividends`.
 */
export interface DividendSummary {
  can_withdraw_amount: Figure
  total_earn: Figure
  goods_options: GoodsOption[]
}

export interface CompanyDividends extends DividendSummary {
  company: { name: string }
  /** "pfm" is the host's word for sales performance. */
  global_pfm_count: Figure
  /**
   * May be missing or null, so both cases have to be handled before `pfm_count` is read.
   */
  quarter_assess_stat?: { pfm_count: Figure } | null
}

/**
 * `id` is what the requests for one company send as `shop_id`.
 */
export interface ShareCompany {
  /** Its shop's id. */
  id: Id
  name: string
  /** Without a logo: missing, empty, or the bare address of the file CDN. */
  thumb?: string | null
}

export interface ShareGoods {
  id: Id
  name: string
  thumb: string
  vip_price: Figure
}

/**
 * The host names the figures itself: each entry brings its title, so their number and order aren't
 * fixed here.
 */
export interface GoodsFigures {
  goods_name: string
  stat_arr: { title: string; value: Figure }[]
}

/**
 * A row of the income log; the amount comes as text, while the log's total is a `Figure`.
 */
export interface Dividend {
  goods_name: string
  shop_name: string
  show_at: string
  dividend_amount_text: string
}

/** 1: paid, 2: settled. */
export type OrderStatus = 1 | 2

/**
 * `user` and `goods` can be null independently of each other, but the amounts and texts are there
 * in either case.
 */
export interface DividendOrder {
  user: { avatar: string; nickname: string; identity_text: string } | null
  goods: { thumb: string; name: string; price: Figure; count: Figure } | null
  created_at: string
  settle_at: string
  order_amount: Figure
  dividend_amount: Figure
  status_text: string
  order_type_text: string
}

/**
 * A row of the withdrawal list. Its `sid` is the only field that `dividend_stat/withdraw` takes,
 * so no amount is sent along.
 */
export interface Holding {
  sid: Id
  goods_name: string
  dividend_amount: Figure
  /** Its sales performance. */
  total_count: Figure
  /** 0: not now, and `withdraw_desc` says why. */
  can_withdraw: number
  withdraw_desc: string
}
