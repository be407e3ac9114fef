import { Unanswered } from '@/config/request'
import { networkErrorText } from '@/kit/unanswered'

/** The service refused a call; `message` can be shown to the user. */
export class ImError extends Error {
  override name = 'ImError'
  constructor(
    readonly code: number,
    message: string,
  ) {
    super(message)
  }
}

/** The service didn't reply. */
export class ImUnanswered extends Unanswered {
  readonly code = 408
  override message = networkErrorText
  constructor() {
    super('failed')
  }
}

/** The user was asked to log in, and hasn't. */
export class ImLoginNeeded extends Unanswered {
  override message = '请先登录'
  constructor() {
    super('login')
  }
}
