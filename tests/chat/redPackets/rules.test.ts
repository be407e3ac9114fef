import { expect, test } from 'vitest'
import { checkPacket } from '@/areas/chat/redPackets/rules'
import { sendPacket } from '../../../sandbox/areas/chat/redPackets/packets'
import { claimedCents, claimPacket } from '../../../sandbox/core/packets'
import { people, resetState } from '../../../sandbox'

const tooMuch = '单个红包金额不可超过200元'

test.each([
  ['200', undefined, true, ''],
  ['200.01', undefined, false, tooMuch],
  ['0.001', undefined, false, ''],
  ['', undefined, false, ''],
  ['1e2', undefined, false, ''],
  ['10', '6', false, '红包个数不能超过群人数'],
  ['0.04', '5', false, '单个红包金额不可低于0.01元'],
  ['0.03', '3', true, ''],
  ['1001', '5', false, tooMuch],
  ['1000', '5', true, ''],
  ['10', '02', false, ''],
  ['10', '', false, ''],
])('"%s" yuan in %s packets, among five: valid %s', (money, count, isValid, warning) => {
  const group = count === undefined ? undefined : { count, memberCount: 5 }
  expect(checkPacket(money, group)).toEqual({ isValid, warning })
})

test.each([7, 8, 13, 14, 1001])('the sandbox splits %i cents into seven shares of at least a cent', total => {
  resetState()
  const to = { groupId: '1' }
  const packet = sendPacket(people.get(1)!, { to, total, count: 7, currency: 'balance', greeting: '' })
  for (const person of people.all.slice(0, 7)) claimPacket(packet, person)
  expect(claimedCents(packet)).toBe(total)
  expect(packet.claims.filter(({ amount }) => amount < 1)).toEqual([])
})
