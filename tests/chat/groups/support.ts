/*
 * Gives the group tests their accounts, their addresses and a way to open several pages in a
 * stack. `club()` looks the group up at each call, so a test sees its present state in the
 * sandbox.
 */
import { screen } from '@testing-library/dom'
import { clubId } from '../../../sandbox/areas/chat/groups/seed'
import { groups } from '../../../sandbox/services/chat/store'
import { isShown, settle } from '../../support/app'
import { openChatPage } from '../contacts/support'

export { clubId }

/** The people of the seeded club. */
export const owner = '13800000001'
export const admin = '13800000002'
export const member = '13800000003'

export const club = () => groups().get(clubId)!.group!
export const conversation = `chat/groupChat/chat?id=${clubId}`
export const settings = `chat/groupChat/groupInfo?groupId=${clubId}`

export const shown = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)].filter(isShown)
/**
 * `getAllByLabelText` throws when no field has the label. Where the label belongs to hidden fields
 * alone, `find` gives undefined, which the `!` conceals until the field is used.
 */
export const fieldNamed = (name: string) => screen.getAllByLabelText<HTMLInputElement>(name).find(isShown)!

/** Opens the pages one over the other. */
export async function openPages([first, ...above]: string[], options?: Parameters<typeof openChatPage>[1]) {
  const app = await openChatPage(first!, options)
  const { openPage, parseAddress } = await import('@/kit/pages')
  async function open(address: string) {
    const { route, query } = parseAddress(`pages/${address}`)!
    await openPage(route, query)
    await settle()
  }
  // The first page must come to rest before others are laid over it; `open` then waits likewise
  // after each one.
  await settle()
  for (const address of above) await open(address)
  return { ...app, open }
}

/** The host carries the next call of `action` out, and its answer is spoilt. */
export const lostAnswer = { does: 'http502' } as const
