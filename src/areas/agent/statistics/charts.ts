import type { ChartGoods, DayCount } from './api'

export const chartKinds = {
  performance: { action: 'share_stat/userSgPfmChart', field: 'sg_pfm' },
  amount: { action: 'share_stat/userSgAmountChart', field: 'sg_amount' },
} as const
export type ChartKind = (typeof chartKinds)[keyof typeof chartKinds]

export interface DayColumn {
  label: string
  value: number
  /** The day's title, also where the axis has no room for it. */
  xData: string
}

/** Beyond a week, only the first and the last day have a label. */
export const columnsOf = ({ date_list }: ChartGoods, { field }: ChartKind, days: DayCount): DayColumn[] =>
  date_list.map((day, index) => ({
    label: days === 7 || index === 0 || index === date_list.length - 1 ? day.title : '',
    value: Number(day[field]) || 0,
    xData: day.title,
  }))

export const tooltipCbean = ({ xData, value }: DayColumn) => `${xData}：${value}`
