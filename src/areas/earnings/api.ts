import type { Id } from '@/config/request'

/** An amount or a count. The host sends a number or a text, and the pages show it as it comes. */
export type Figure = string | number

export interface PeriodFields {
  date_type: string
  date_value: string
}

/** An entry of a goods filter: the goods' id and name. */
export interface GoodsOption {
  key: Id
  value: string
}
