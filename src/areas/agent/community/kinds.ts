/** The two kinds of members, in the order of their tabs. `t` names a kind in a page's query. */
export const memberKinds = [
  {
    t: 1,
    title: '粉丝成员',
    action: 'share_stat/fansIndex',
    count: 'fans_count',
    found: 'fans_list',
    emptyTip: '没有粉丝啦~加油！',
    hasDetails: false,
  },
  {
    t: 2,
    title: '服务成员',
    action: 'share_stat/dailiIndex',
    count: 'service_count',
    found: 'service_list',
    emptyTip: '没有成员啦~加油！',
    hasDetails: true,
  },
] as const

export type MemberKind = (typeof memberKinds)[number]
