/** Thrown by a handler to reply with a code other than 200. */
export class Refusal extends Error {
  constructor(
    readonly msg: string,
    readonly code: number,
    readonly data: unknown,
  ) {
    super(msg)
  }
}
export const refuse = (msg: string, code = 0, data: unknown = null): never => {
  throw new Refusal(msg, code, data)
}
