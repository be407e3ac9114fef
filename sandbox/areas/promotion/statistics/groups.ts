/*
 * Answers the statistics pages of group buying from the groups and their outcomes, storing nothing
 * itself. Organisers see the groups they started and who joined them, members see the groups they
 * took part in, and both see the money these brought them. Groups come from the settlement module,
 * are sorted by ending time and turned into rows, then cut into pages.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { refuse } from '../../../core/refuse'
import { sumOfAmounts } from '../../../core/rows'
import { dateTime } from '../../../core/time'
import { participant } from '../crowd'
import { requireGroup } from '../groupBuy/actions'
import { isMemberOf, offerOf, type BuyingGroup } from '../groupBuy/groups'
import { memberOutcome, outcomesOf } from '../groupBuy/outcomes'
import { currentGroups } from '../groupBuy/settlement'
import { groupView, titleOf } from '../groupBuy/views'

/**
 * The number doubles as the index into the texts below, so the two must keep the same order: 0 is
 * running, 1 won, 2 failed.
 */
const statusOf = ({ isSettled, winner }: BuyingGroup) => (!isSettled ? 0 : winner ? 1 : 2)
const statusTexts = ['拼团中', '拼团成功', '拼团失败'] as const
const endedAt = ({ isSettled, endsAt }: BuyingGroup) => (isSettled ? dateTime(endsAt) : '')
const lastEndingFirst = () => currentGroups().sort((a, b) => b.endsAt - a.endsAt)
/**
 * Outcomes without an amount are dropped here, so the total on the home page is the sum of the
 * very rows that the award log lists.
 */
const incomeOf = (user: number) => outcomesOf(user).filter(({ amount }) => amount)

/**
 * Without a winner this falls back to the group's status, which covers both running and failed
 * groups. With one, the text depends on the member: the goods for one outcome kind, an amount of
 * money for the others.
 */
function resultText(group: BuyingGroup, user: number) {
  if (!group.winner) return statusTexts[statusOf(group)]
  const { kind, amount } = memberOutcome(group, user)
  return kind === 'goods' ? '拼中产品' : `红包${yuan(amount)}元`
}

export const groupStatistics = {
  'goods_pin_stat/home': (_, { user }) => ({
    income_amount: yuan(sumOfAmounts(incomeOf(user.id))),
  }),
  'goods_pin_stat/initIndex': ({ page }, { user, origin }) =>
    pageOf(
      lastEndingFirst()
        .filter(({ organiser }) => organiser === user.id)
        .map(group => ({
          ...groupView(group, origin),
          id: group.id,
          status: statusOf(group),
          status_text: statusTexts[statusOf(group)],
          status_at: endedAt(group),
        })),
      page,
    ),
  'goods_pin_stat/recordIndex': ({ page }, { user, origin }) =>
    pageOf(
      lastEndingFirst()
        .filter(group => isMemberOf(group, user.id))
        .map(group => ({
          ...groupView(group, origin),
          status_at: endedAt(group),
          result_text: resultText(group, user.id),
        })),
      page,
    ),
  'goods_pin_stat/awardIndex': ({ page }, { user }) =>
    pageOf(
      incomeOf(user.id).map(({ group, kind, amount, at }) => ({
        memo: `${kind === 'redPacket' ? '拼团红包' : '团长奖励'}：${titleOf(group)}`,
        money: yuan(amount),
        created_at: dateTime(at),
      })),
      page,
    ),
  'goods_pin_stat/joinIndex': ({ pin_init_id, page }, { user, origin }) => {
    const group = requireGroup(pin_init_id)
    // Membership isn't enough here, because the rows show what every member got.
    if (group.organiser !== user.id) refuse('只有团长可以查看')
    const rows = group.members.map(({ user: id, joinedAt }) => ({
      user: participant(id, origin),
      label: id === group.organiser ? '团长' : '团员',
      result_text: resultText(group, id),
      created_at: dateTime(joinedAt),
    }))
    // The sandbox's rules know no award for agents.
    const ext = { initiator_award: yuan(group.winner ? offerOf(group).organiserAward : 0), daili_award: yuan(0) }
    // The totals travel beside the page of rows, so they are the same on every page. The
    // organiser's award stays 0 until the group has a winner.
    return { ...pageOf(rows, page), ext }
  },
} satisfies Partial<Handlers>
