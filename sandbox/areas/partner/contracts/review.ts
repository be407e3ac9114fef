/*
 * Records the one verdict that a signature can get, for issuers in the app and for the panel
 * alike.
 */
import { refuse } from '../../../core/refuse'
import { applications, statuses } from '../applications/table'
import { isWaiting, verdicts, type StoredSignature } from './signatures'

/** The verdict also moves the partner application that the signature belongs to. */
export function review(signature: StoredSignature, passes: boolean, { remark = '', again = false } = {}) {
  // A second verdict would overwrite the first and move the application again.
  if (!isWaiting(signature)) refuse('该签署已审核')
  Object.assign(signature, { verdict: passes ? verdicts.passed : verdicts.refused, remark, again })
  const application = applications.get(signature.application)
  // Passing makes the application approved, and with it the vouchers that were issued on payment
  // become valid.
  if (application) Object.assign(application, { status: passes ? statuses.signed : statuses.signingRefused, remark })
}
