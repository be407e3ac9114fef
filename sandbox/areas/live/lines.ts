import type { Person } from '../../core/people'
import { memory } from '../../core/tables'
import { accountOf, sendAs } from '../../services/chat'
import { custom } from '../../services/chat/elements'
import { connectedViewers, onlineCount } from './audience'
import { anchorOf, groupOf, lives, type Live } from './rooms'

/* The room's protocol, spoken by the people whom the sandbox plays. */

type User = Pick<Person, 'id'>

/** Sends a line to the live's group; an object goes as JSON. */
export function sendLine(
  live: Live,
  from: User,
  kind: string,
  value: string | number | object,
  { isEnter = false, test = false } = {},
) {
  const description = typeof value === 'object' ? JSON.stringify(value) : value
  const extension = { uid: from.id, isEnter: isEnter ? 'isEnter' : 'notEnter' }
  sendAs(accountOf(from, test), groupOf(live, test), custom(kind, description, extension))
}

/** Sends a signal to one user. `content` is the text of "siliao" or the fields of another kind. */
export function sendSignal(from: User, to: User, kind: string, content: string | object = '') {
  const element = typeof content === 'string' ? custom(kind, content) : custom(kind, '', content)
  sendAs(accountOf(from), accountOf(to), element, { noUnread: true, notLast: true })
}

const counting = memory('live: counting', () => new Set<string>())

/** A simulated anchor sends the like total every 2 s and the counts every 5 s, for as long as somebody watches. */
export function startCounting(live: Live, test: boolean) {
  const groupID = groupOf(live, test)
  if (live.simulatedViewers === undefined || counting().has(groupID)) return
  counting().add(groupID)
  const send = (kind: string, value: number | object) => sendLine(live, anchorOf(live), kind, value, { test })
  const running = counting()
  let seconds = 0
  const timer = setInterval(() => {
    seconds++
    const isOver = lives.get(live.id) !== live || live.endedAt
    // The viewer who has just read the record needs a moment to join.
    if (isOver || (seconds > 15 && !connectedViewers(live, test).length)) {
      running.delete(groupID)
      return clearInterval(timer)
    }
    if (seconds % 2 === 0) send('likeCount', live.likes)
    if (seconds % 5 === 2) send('count', { totalCount: live.views, onlineCount: onlineCount(live, test) })
  }, 1000)
}
