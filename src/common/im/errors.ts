import { Unanswered } from '@/config/request'

/** The service said no; `message` tells the user why. */
export class ImError extends Error {
  override name = 'ImError'
  constructor(
    readonly code: number,
    message: string,
  ) {
    super(message)
  }
}

/** No answer came. */
export class ImUnanswered extends Unanswered {
  readonly code = 408
  override message = '网络异常，请检查网络'
  constructor() {
    super('failed')
  }
}
