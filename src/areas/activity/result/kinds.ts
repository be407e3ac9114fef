import { replacePage } from '@/kit/pages'
import { payFlags } from '../signUp/signedUp'

export type PayFlag = 'meetPayState' | 'trainPayState' | 'collegePayState'

/** What differs between the pages that wait for a payment's confirmation. */
export interface ResultKind {
  flag: PayFlag
  /** The title once the payment is confirmed, and before that unless `waitingTitle` is given. */
  title: string
  waitingTitle?: string
  waitingText: string
  confirmedText: string
  confirmedNote?: string
  button: string
  /** A confirmation that is overdue is reported in a modal, or on the page under a title of its own. */
  overdue: { modal: string } | { title: string; text: string }
  /** Replaces the page on top by the list in which the purchase shows. */
  openRecords: (id: string) => unknown
}

export const resultKinds = {
  activity: {
    flag: payFlags.report,
    title: '支付成功',
    waitingText: '系统处理中，请稍后....',
    confirmedText: '支付成功！',
    button: '完成',
    overdue: { modal: '本次支付异常，请前往查看报名信息，如购买失败，系统稍后会进行退款；' },
    openRecords: id => replacePage('pages/report/reportList', { id }),
  },
  camp: {
    flag: payFlags.train,
    title: '支付成功',
    waitingTitle: '支付中',
    waitingText: '正在支付中，请稍后....',
    confirmedText: '支付成功！',
    button: '立即查看',
    overdue: { title: '支付失败', text: '本次支付异常，如购买失败，系统稍后会进行退款！' },
    openRecords: () => replacePage('pages/train/record'),
  },
  course: {
    flag: 'collegePayState',
    title: '付款完成',
    waitingText: '系统处理中，请稍后....',
    confirmedText: '报名成功！',
    confirmedNote: '所报班级不退不换',
    button: '完成',
    overdue: { modal: '本次支付异常，请前往“我的课程”查看课程，如购买失败，系统稍后会进行退款；' },
    openRecords: () => replacePage('pages/college/record'),
  },
} satisfies Record<string, ResultKind>
