import { request, Unanswered } from '@/config/request'
import type { NewVote } from './api'

/** Returns the function that creates a vote. After a lost answer it finds that vote rather than making a second. */
export function voteCreator() {
  /** The JSON of the vote whose answer was lost. */
  let unanswered = ''

  return async (vote: NewVote): Promise<{ code: number; msg: string; data: { id: number } }> => {
    const sent = JSON.stringify(vote)
    if (sent === unanswered) {
      const { code, msg, data } = await request('chat_vote/lst', { page: 1 }, { isReturn: 1 })
      if (code !== 200) return { code, msg, data: { id: 0 } }
      const made = data?.data.find(({ title, end_at }) => title === vote.title && end_at.startsWith(vote.end_at))
      if (made) return { code, msg, data: made }
    }
    try {
      const reply = await request('chat_vote/add', vote, { json: true })
      // A success without the vote's id is as good as no answer.
      if (reply.code === 200 && !reply.data) throw new Unanswered('failed')
      return reply
    } catch (error) {
      if (error instanceof Unanswered && error.mayHaveActed) unanswered = sent
      throw error
    }
  }
}
