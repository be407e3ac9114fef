/** The host's text about an action. A success may come without one, and an empty toast would speak of an error. */
export const outcomeText = (hasSucceeded: boolean, msg: string) => msg || (hasSucceeded ? '操作成功' : '')
