/** The prize wheel's data source. The host has already drawn the prize, so these only pass its data on. */
export const lotteryApi = {
  list: async <Prize>(prizes: Prize[]) => ({ awardsList: prizes, signInStatus: false, times: '0' }),
  lottery: async <Prize>(won: Prize | false = false) => ({ times: 0, awards: won }),
}
