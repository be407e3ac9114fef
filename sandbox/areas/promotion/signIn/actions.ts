/*
 * Answers the check-in page: one handler reports the streak and the award for each day, the other
 * records today's sign-in and pays its points. Both work on one table row per user, which starts
 * from the seeded streaks dated yesterday.
 */
import type { Handlers } from '../../../core/handlers'
import { changeBalance } from '../../../core/money'
import type { Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { today } from '../calendar'
import { awards, streaks } from './past'

/** Each user's last sign-in, by the user's id. */
const signIns = table<{ id: number; day: number; streak: number }>('sign-ins', () =>
  Object.entries(streaks).map(([id, streak]) => ({ id: Number(id), day: today() - 1, streak })),
)

const hasSignedIn = (user: Person) => signIns.get(user.id)?.day === today()

/** A missed day ends a streak, and so does the day after a full one. */
function streakOf(user: Person) {
  const last = signIns.get(user.id)
  if (last?.day === today()) return last.streak
  // After a full seven days, 7 % 7 gives 0 and the next sign-in counts as day 1, while a streak of
  // 3 stays 3.
  return last?.day === today() - 1 ? last.streak % awards.length : 0
}

export const signInActions = {
  'user_sign_in/signInData': (_, { user }) => ({
    successive_day: streakOf(user),
    is_sign_in: !hasSignedIn(user),
    sign_in_award: Object.fromEntries(awards.map((money, index) => [index + 1, { money, money_type_text: '积分' }])),
  }),
  'user_sign_in/postUserSignIn': (_, { user }) => {
    if (hasSignedIn(user)) refuse('今天已经签到过了')
    // The streak must be worked out before the row is overwritten with today. A user with 3 days
    // signs in as day 4 and gets awards[3], 10 points.
    const signIn = { id: user.id, day: today(), streak: streakOf(user) + 1 }
    Object.assign(signIns.get(user.id) ?? signIns.add(signIn), signIn)
    changeBalance(user, 'points', awards[signIn.streak - 1]!, `连续签到${signIn.streak}天`)
    return { successive_day: signIn.streak }
  },
} satisfies Partial<Handlers>
