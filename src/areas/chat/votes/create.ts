import { watchForNewRows } from '@/common/data/newRows'
import { sendOnce } from '@/common/data/sendOnce'
import { request, Unanswered } from '@/config/request'
import type { NewVote } from './api'

/** Returns the function that creates a vote and gives its id. */
export function voteCreator() {
  const findNewVote = watchForNewRows(() => request('chat_vote/lst', { page: 1 }))
  return sendOnce<NewVote, { id: number }>({
    async send(vote) {
      const reply = await request('chat_vote/add', vote, { json: true })
      // A success without the vote's id is as good as no answer.
      if (reply.code === 200 && !reply.data) throw new Unanswered('failed')
      return reply
    },
    find: vote => findNewVote(({ title, end_at }) => title === vote.title && end_at.startsWith(vote.end_at)),
  })
}
