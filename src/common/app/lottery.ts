/** What the wheel asks before and after it turns. The host has drawn already: these only hand its words on. */
export const lotteryApi = {
  list: async <Prize>(prizes: Prize[]) => ({ awardsList: prizes, signInStatus: false, times: '0' }),
  lottery: async <Prize>(won: Prize | false = false) => ({ times: 0, awards: won }),
}
