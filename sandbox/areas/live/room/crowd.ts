/*
 * Simulates a busy room by sending lines from the regulars on a timer. Each tick works out how
 * many lines are due since the start and sends the missing ones, so late ticks do not lower the
 * total.
 */
import { people } from '../../../core/people'
import { regulars } from '../audience'
import { sendLine } from '../lines'
import { lives, type Live } from '../rooms'

const remarks = [
  '主播好',
  '这个怎么卖？',
  '刚下单了，等收货',
  '颜色真好看',
  '能再讲一遍吗',
  '来了来了',
  '包邮吗？',
  '支持一下',
]

/** The regulars talk, like and come in, `perSecond` lines each second. */
export function startCrowd(live: Live, perSecond: number, seconds: number) {
  const startedAt = Date.now()
  let sent = 0
  const timer = setInterval(() => {
    const elapsed = Math.min(seconds, (Date.now() - startedAt) / 1000)
    // Stops when the table no longer holds this very object, so a crowd does not talk on in a
    // replaced live.
    if (lives.get(live.id) !== live) return clearInterval(timer)
    // `Math.min` makes the last value exactly `seconds`. The loop below still sends the final
    // batch, and a duration of 0 ends at the first tick.
    if (elapsed === seconds) clearInterval(timer)
    for (; sent < elapsed * perSecond; sent++) {
      const from = people.get(regulars[sent % regulars.length])!
      if (sent % 7 === 3) sendLine(live, from, 'like', 1)
      else if (sent % 11 === 5) sendLine(live, from, 'text', '进入直播间', { isEnter: true })
      else sendLine(live, from, 'text', remarks[sent % remarks.length]!)
    }
  }, 50)
}
