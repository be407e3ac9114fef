import type { ApplyAnswer, SummaryRow } from './api'

/** What differs between the forms of a sign-up, a seat and a camp. */
export interface FormKind {
  /** Joins a region's three names. */
  regionSeparator: string
  /** The kind of earlier sign-ups that the form fills itself from; left out: it doesn't. */
  lookUpType?: 0 | 2
  button: string
  noticeTitle: string
  /** A tap on the text beside the tick does nothing. */
  tickOnly?: boolean
  /** Stands below the summary. */
  warning: string
}

const activity = { regionSeparator: ' ', noticeTitle: '《报名须知》', warning: '请确认报名人员信息，提交后将无法修改' }

export const formKinds = {
  signUp: { ...activity, button: '立即报名', lookUpType: 0 },
  seat: { ...activity, button: '填写信息' },
  camp: {
    regionSeparator: '-',
    lookUpType: 2,
    button: '立即报名',
    noticeTitle: '《vizivor报名须知》',
    tickOnly: true,
    warning: '请确认报名信息，报名成功后不支持退款',
  },
} satisfies Record<string, FormKind>

/** The host's reading of a form, which the user confirms. */
export interface Summary {
  rows: SummaryRow[]
  button?: string
  confirm: (closeSummary: () => void) => Promise<unknown>
}
/** Has the host check the answers. Undefined: it refused, and the user has been told. */
export type Review = (answers: ApplyAnswer[]) => Promise<Summary | undefined>
