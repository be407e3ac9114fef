/*
 * Posts 95 short dialogues between two accounts, oldest first, and then makes the two friends.
 */
import { chatOf, post } from '../../../services/chat/post'
import { befriend } from '../../../services/chat/friends'
import { daysAgo, elementOf, dialogues } from '../../../services/chat/seed'

/** Some four hundred messages over fourteen months. */
export function seedLongTalk(user: string, friend: string) {
  const chat = chatOf(user, friend)
  for (let visit = 95; visit > 0; visit--) {
    const began = daysAgo(Math.round(visit * 4.5), visit)
    for (const [turn, line] of dialogues[(visit * 5) % dialogues.length]!.entries()) {
      // Speakers alternate within a visit, and the opener alternates between visits: `user` opens
      // visit 95, `friend` opens visit 94.
      const [from, to] = (turn + visit) % 2 ? [user, friend] : [friend, user]
      post(from, to, chat, { element: elementOf(line), time: began + turn * 95, noUnread: true })
    }
  }
  befriend(user, friend)
}
