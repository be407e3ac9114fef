import type { ApplicationRow, ApplicationState } from './api'

export const isRefused = ({ status }: ApplicationState) => status === 2
export const isDue = ({ status, pay_status }: ApplicationState) => status === 1 && pay_status === 0
const isPaid = ({ status, pay_status }: ApplicationState) => status === 1 && pay_status === 1

export interface StateButton {
  text: string
  /** Left out: a label, whose taps reach the row. */
  does?: 'order' | 'parcel' | 'form' | 'detail'
  isMain?: boolean
  when: (row: ApplicationRow) => boolean
}

const buttons: StateButton[] = [
  { text: '查看订单', does: 'order', when: ({ order_id }) => !!order_id && order_id !== '0' },
  { text: '同行单物流', does: 'parcel', when: isPaid },
  { text: '再次申购', does: 'form', isMain: true, when: isPaid },
  { text: '待审核', does: 'detail', when: ({ status }) => status === 0 },
  { text: '审核被拒', when: isRefused },
  { text: '去支付', does: 'detail', isMain: true, when: isDue },
]

export const buttonsOf = (row: ApplicationRow) => buttons.filter(({ when }) => when(row))
