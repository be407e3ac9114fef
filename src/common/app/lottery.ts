/** The prize wheel's data source. The host has already drawn the prize, so these only pass its data on. */
export const lotteryApi = {
  list: async <Prize>(prizes: Prize[]) => ({ awardsList: prizes, signInStatus: false, times: '0' }),
  lottery: async <Prize>(won: Prize | false = false) => ({ times: 0, awards: won }),
  /** Fixed samples: the host keeps no such list. */
  myPrizeList: async () =>
    ['2019-10-23 21:23:36', '2019-10-23 09:34:53'].map(createTime => ({
      awardsId: 2,
      awardsName: '5积分',
      createTime,
    })),
}
