/*
 * Holds the rules for who may sign what. A link is checked for its age and its open invitation, an
 * application for its partner, contract and state, and a signing without an application for an
 * earlier one. These checks refuse or return, and `attach` alone writes: it ties a stored
 * signature and its application to each other.
 */
import type { Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { day } from '../../../core/time'
import { waitingContracts } from '../../chat/notices/table'
import { applications, awaitsSignature, statuses, type StoredApplication } from '../applications/table'
import { authKey, findContract, partnerContract, type Contract } from './contracts'
import { signatures, verdicts, type StoredSignature } from './signatures'

export const invitationTo = ({ id }: Contract, user: Person) =>
  waitingContracts.find(invitation => invitation.id === id && invitation.user === user.id)

/** The contract that a link leads to, while the link is valid. */
export function linkedContract({ id, ts, fill_id }: Record<'id' | 'ts' | 'fill_id', string>, user: Person) {
  const contract = findContract(id)
  // `ts` is in seconds. The comparison is negated so that text which is no number is refused too:
  // it becomes NaN, and a comparison with NaN is false.
  if (ts && !(Number(ts) * 1000 > Date.now() - 7 * day)) refuse('合同链接已过期，请联系对方重新分享')
  // Without an invitation the left side is the text "undefined", which matches no real id.
  if (fill_id && String(invitationTo(contract, user)?.fillId) !== fill_id) refuse('该合同已签署或不属于您')
  return contract
}

/** The user's application that waits for this contract. Without `id`, any that does. */
export function applicationToSign(contract: Contract, user: Person, id?: string) {
  const application =
    (id ? applications.get(id) : applications.find(one => one.partner === user.id && awaitsSignature(one))) ??
    refuse('没有待签约的申请')
  // An application found by the search already has the right partner and state, but one named by
  // `id` can be anybody's and in any state.
  if (application.partner !== user.id) refuse('请由业务合伙人本人签署')
  if (contract.id !== partnerContract) refuse('合同与申请不符')
  if (!awaitsSignature(application)) refuse('该申请当前无需签署，请勿重复签署')
  return application
}

export function attach(signature: StoredSignature, application: StoredApplication) {
  signature.application = application.id
  // The new state no longer passes `awaitsSignature`, so another signature can't take its place
  // until this one is refused.
  Object.assign(application, { status: statuses.signingInReview, fill: signature.id, remark: '' })
}

/** Each application has a signature of its own, so only those without one count here. */
export function checkNotSigned(contract: Contract, user: Person) {
  const last = signatures.all.findLast(one => one.contract === contract.id && one.user === user.id && !one.application)
  // Only the latest one counts. If it waits or has passed, it blocks another signing; if it was
  // refused or has `again` set, it doesn't.
  if (last && last.verdict !== verdicts.refused && !last.again) refuse('您已签署过该合同，请勿重复签署')
}

export function writingsFrom(contract: Contract, sent: { auth_key: string; sign_content: string }) {
  if (sent.auth_key !== authKey) refuse('签署认证已失效')
  const content: Record<string, unknown> = JSON.parse(sent.sign_content)
  return Object.fromEntries(
    contract.fields.map(({ title, value }) => {
      // A missing field becomes the text "undefined", fails the prefix test and is refused by its
      // title. Sent fields that the contract doesn't have are dropped.
      const image = String(content[value])
      return [value, image.startsWith('data:image/png;base64,') ? image : refuse(`请签署${title}`)]
    }),
  )
}
