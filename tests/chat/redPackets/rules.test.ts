/*
 * Tests the limits on red packets from two sides. A table passes amounts and counts as typed to
 * checkPacket and compares the warning and the problem it returns. A second test then has the
 * sandbox split totals into shares and adds the claims up again.
 */
import { expect, test } from 'vitest'
import { checkPacket } from '@/areas/chat/redPackets/rules'
import { sendPacket } from '../../../sandbox/areas/chat/redPackets/packets'
import { claimedCents, claimPacket } from '../../../sandbox/core/packets'
import { people, resetState } from '../../../sandbox'

const tooMuch = '单个红包金额不可超过200元'
const [wrongAmount, wrongCount] = ['请输入正确的红包金额', '请输入正确的红包个数']

// A row without a fourth value expects its warning as the problem too, with '' turned into
// undefined. 1000 yuan among 5 is exactly 200 each and passes, while 1001 makes 200.20 and is too
// much.
test.each<[money: string, count: string | undefined, warning: string, problem?: string]>([
  ['200', undefined, ''],
  ['200.01', undefined, tooMuch],
  ['0.001', undefined, '', wrongAmount],
  ['', undefined, '', wrongAmount],
  ['1e2', undefined, '', wrongAmount],
  ['10', '6', '红包个数不能超过群人数'],
  ['0.04', '5', '单个红包金额不可低于0.01元'],
  ['0.03', '3', ''],
  ['1001', '5', tooMuch],
  ['1000', '5', ''],
  ['10', '02', '', wrongCount],
  ['10', '', '', wrongCount],
])('"%s" yuan in %s packets, among five: the warning is "%s"', (money, count, warning, problem = warning) => {
  const group = count === undefined ? undefined : { count, memberCount: 5 }
  expect(checkPacket(money, group)).toEqual({ warning, problem: problem || undefined })
})

// Seven cents leave exactly one cent for each share; 8 and 13 do not divide evenly.
test.each([7, 8, 13, 14, 1001])('the sandbox splits %i cents into seven shares of at least a cent', total => {
  resetState()
  const to = { groupId: '1' }
  const packet = sendPacket(people.get(1)!, { to, total, count: 7, currency: 'balance', greeting: '' })
  for (const person of people.all.slice(0, 7)) claimPacket(packet, person)
  expect(claimedCents(packet)).toBe(total)
  expect(packet.claims.filter(({ amount }) => amount < 1)).toEqual([])
})
