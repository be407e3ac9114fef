/*
 * Creates votes, shows their results, takes ballots and lists the votes a user started or joined.
 * All handlers work on the shared `votes` table, where a ballot is an entry in the vote's own map,
 * keyed by user id. Results aren't stored but counted from that map at each request.
 */
import dayjs from 'dayjs'
import type { VoteRow } from '@/areas/chat/votes/api'
import { pageOf, type Handlers } from '../../../core/handlers'
import { people, profileOf } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { localTime, votes, type Vote } from './votes'

const rowOf = ({ id, title, type, start_at, end_at }: Vote): VoteRow => ({ id, title, type, start_at, end_at })
/**
 * Turned round before paging, so the table's last votes are on the first page.
 */
const listOf = (found: Vote[], page: string) => pageOf(found.toReversed().map(rowOf), page)
const voteOf = (id: string) => votes.get(id) ?? refuse('投票不存在')

export const voteActions = {
  'chat_vote/add': ({ title, intro, end_at, type, option }, { user }) => {
    const options = (JSON.parse(option) as { title: string }[]).map(({ title }) => title)
    if (!options.length) refuse('请添加投票选项')
    // The type arrives as text and must become a number, because `submit` compares it with 0.
    const fields = { title, intro, end_at, type: Number(type), start_at: localTime() }
    return { id: votes.add({ ...fields, userId: user.id, options, ballots: new Map() }).id }
  },
  'chat_vote/detail': ({ id }, { user, origin }) => {
    const vote = voteOf(id)
    // One flat list of chosen option ids, so the count is of choices, not voters: the seeded vote
    // 3 has four voters but 2 + 2 + 1 + 3 = 8 choices.
    const chosen = [...vote.ballots.values()].flat()
    return {
      vote: {
        ...rowOf(vote),
        intro: vote.intro,
        count: chosen.length,
        user: profileOf(people.get(vote.userId)!, origin),
      },
      option_list: vote.options.map((title, at) => ({
        id: at + 1,
        title,
        count: chosen.filter(id => id === at + 1).length,
      })),
      is_vote: vote.ballots.has(user.id) ? 1 : 0,
      has_option_ids: vote.ballots.get(user.id) ?? [],
    }
  },
  'chat_vote/submit': ({ id, option_ids }, { user }) => {
    const vote = voteOf(id)
    // Repeated ids are dropped first, so [2, 2] counts once and passes as a single choice.
    const chosen = [...new Set<number>(JSON.parse(option_ids))]
    if (vote.ballots.has(user.id)) refuse('您已经投过票了')
    // Without an argument, `isAfter` compares with the present moment.
    if (!dayjs(vote.end_at).isAfter()) refuse('投票已结束')
    // Ids start at 1: an id of 0 looks up position -1, finds nothing and is refused.
    if (!chosen.length || !chosen.every(id => vote.options[id - 1] !== undefined)) refuse('选项不存在')
    if (vote.type === 0 && chosen.length > 1) refuse('只能选择一项')
    vote.ballots.set(user.id, chosen)
    return null
  },
  'chat_vote/lst': ({ page }, { user }) =>
    listOf(
      votes.filter(({ userId }) => userId === user.id),
      page,
    ),
  'chat_vote/joinLst': ({ page }, { user }) =>
    listOf(
      votes.filter(({ ballots }) => ballots.has(user.id)),
      page,
    ),
} satisfies Partial<Handlers>
