import { Unanswered } from '@/config/request'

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
  override message = '网络异常，请检查网络'
  constructor() {
    super('failed')
  }
}
