/*
 * Checks what the app hands to the phone: the address of an SMS link on both platforms, and the
 * answer of the contact picker. The modules are imported inside the tests, after the spy or mock
 * they need is in place.
 */
import { expect, onTestFinished, test, vi } from 'vitest'

test.each([
  ['android', 'sms:13900000001;%2B86%3F2?body=a%26b%20%23c'],
  ['ios', 'sms:/open?addresses=13900000001,%2B86%3F2&body=a%26b%20%23c'],
] as const)('an SMS link on %s holds all recipients, and nothing in it can add a field', async (platform, link) => {
  const assign = vi.spyOn(location, 'assign').mockImplementation(() => {})
  onTestFinished(() => assign.mockRestore())
  const { phone } = await import('@/kit/native')
  phone.platform = platform
  // The plus and the question mark inside a number are escaped, so "+86?2" becomes "%2B86%3F2",
  // while the separators between numbers stay bare.
  await phone.ask('sms', { numbers: ['13900000001', '+86?2'], text: 'a&b #c' })
  expect(assign.mock.calls).toEqual([[link]])
})

test('a contact picker that is closed without a choice answers at the next touch', async () => {
  const contact = { name: { display: '外婆' }, phones: [{ number: null }, { number: '139' }] }
  const pick = vi
    .fn()
    .mockResolvedValueOnce({ contact })
    .mockReturnValue(new Promise(() => {}))
  // The second pick never settles, so only the touch can end it. The number that is null is
  // dropped from the first.
  vi.doMock('@capacitor-community/contacts', () => ({ Contacts: { pickContact: pick } }))
  const { pickContact } = await import('@/kit/shell/contacts')
  expect(await pickContact()).toEqual({ name: '外婆', phones: ['139'] })

  const closed = pickContact()
  dispatchEvent(new Event('pointerdown'))
  expect(await closed).toBeUndefined()
})
