/**
 * - offline, dropped: the call never left the phone
 * - login, region, notice: the host turned it away with a code that concerns the whole app
 * - refused: the host said no, and the user has been told why
 * - failed: no usable reply came
 * - userChanged: the user who asked is no longer logged in, so the reply is withheld
 * - pageClosed: the page that asked is gone
 * - fail: the phone can't ask for a permission
 */
type Reason =
  | 'offline'
  | 'dropped'
  | 'login'
  | 'region'
  | 'notice'
  | 'refused'
  | 'failed'
  | 'userChanged'
  | 'pageClosed'
  | 'fail'

/** A call or a dialog ended without an answer. It is safe to leave uncaught: the code after `await` just doesn't run. */
export class Unanswered extends Error {
  override name = 'Unanswered'
  constructor(readonly why: Reason) {
    super(why)
  }
  /** The call never left the phone. */
  get unsent() {
    return this.why === 'offline' || this.why === 'dropped'
  }
  /** The host may have carried the call out: read its state before trying again. */
  get mayHaveActed() {
    return this.why === 'failed' || this.why === 'userChanged'
  }
}

/** What the user is told when the phone is offline or a reply is lost. */
export const networkErrorText = '网络异常，请检查网络'
