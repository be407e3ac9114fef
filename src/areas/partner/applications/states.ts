import type { Application } from './api'

export const stages = ['提交申请', '支付', '签约']

interface State {
  /** The index of the stage that it stands at; past the last when all are done. */
  stage: number
  /** Who has to act there. */
  waitsFor?: 'applicant' | 'reviewer'
  /** The stage was refused, and the applicant has another try. */
  isRefused?: true
  /** The page's main button. */
  button?: { does: 'pay' | 'sendProof' | 'sign'; text: string }
  note?: (remark: string) => string
  /** Note and button are about the transfer's screenshot, and aren't shown without one. */
  needsProof?: true
  /** Shows the contract's block, and says what a tap on it does. */
  contract?: 'sign' | 'view'
}

const signed: State = { stage: stages.length, contract: 'view' }

/** By `status`. Only the host changes it. */
const states: Record<number, State> = {
  0: { stage: 1, waitsFor: 'applicant', button: { does: 'pay', text: '立即支付' } },
  1: { stage: 1, waitsFor: 'reviewer', needsProof: true, note: () => '线下转账审核中' },
  2: { stage: 2, waitsFor: 'applicant', contract: 'sign', button: { does: 'sign', text: '签订合同' } },
  3: {
    stage: 1,
    waitsFor: 'applicant',
    isRefused: true,
    needsProof: true,
    note: remark => `审核失败：${remark}`,
    button: { does: 'sendProof', text: '确认' },
  },
  4: { stage: 2, waitsFor: 'reviewer', contract: 'view', note: () => '签约审核中' },
  5: signed,
  6: {
    stage: 2,
    waitsFor: 'applicant',
    isRefused: true,
    contract: 'sign',
    note: remark => `失败原因：${remark}`,
    button: { does: 'sign', text: '重新签约' },
  },
  7: signed,
}

export type ApplicationState = ReturnType<typeof stateOf>

/** What the detail page shows and offers: the table's row, less whatever the record lacks the data for. */
export function stateOf({ status, status_remark, pay_image, contract, contract_fill_id }: Application) {
  const { needsProof, note, button, contract: use, ...progress } = states[status] ?? { stage: 1 }
  const isAvailable = { sign: Number(contract?.id) > 0, view: Number(contract_fill_id) > 0 }
  const lacksProof = needsProof && !pay_image
  const lacksContract = button?.does === 'sign' && !isAvailable.sign
  return {
    ...progress,
    note: lacksProof ? undefined : note?.(status_remark ?? ''),
    button: lacksProof || lacksContract ? undefined : button,
    awaitsSignature: use === 'sign',
    showsContract: !!use && (isAvailable.sign || isAvailable.view),
    contractAction: use && isAvailable[use] ? use : undefined,
  }
}
