/** The chat service as the app uses it. Ids of conversations are "C2C" + account and "GROUP" + group id. */
export const TXIM = {
  /** Shared by all who call meanwhile, harmless to repeat. Rejects when the service refuses the account. */
  login: async (): Promise<void> => {},
  loginOut: async (): Promise<void> => {},
  /** 1: the own account is online. */
  getUserState: async (): Promise<1 | 2> => 2,
  genAccount: async (userId: string | number): Promise<string> => `users_${userId}`,
  parseAccount: async (account: string): Promise<string> => account.replace(/^\w+_/, ''),
  /** 2: in one's own black list. */
  isInBlackList: async (_account: string): Promise<1 | 2> => 1,
  setMsgRead: async (_conversationID: string): Promise<void> => {},
  /** Counts again what the chat tab's badge shows. */
  getChatDot: async (): Promise<void> => {},
}
