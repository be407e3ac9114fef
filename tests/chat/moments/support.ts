/*
 * Shared helpers for the tests of moments: they open a page as the shopper, find a moment's card
 * by its text and press the buttons inside it, and look up the same moment in the sandbox's store.
 */
import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { moments, reactions } from '../../../sandbox/areas/chat/moments/store'
import { isShown, openApp, shopper } from '../../support/app'

/** The texts of some seeded moments. The shopper wrote `own`; a friend wrote `garden`. */
export const garden = '周末的院子，什么都开了'
export const own = '早起爬到半山，等到了这一刻'

export const stored = (content: string) => moments.find(moment => moment.content === content)!
export const commentsSaying = (content: string) => reactions.filter(reaction => reaction.content === content)

/**
 * Articles that are in the document but not shown are left out, so counts and lookups concern the
 * visible page.
 */
export const articles = () => [...document.querySelectorAll('article')].filter(isShown)
export const card = (text: string) => articles().find(article => article.textContent.includes(text))!
export const inCard = (text: string, name: string) => within(card(text)).getByRole('button', { name })
export const field = (placeholder: string) => screen.getByPlaceholderText<HTMLTextAreaElement>(placeholder)

/** Chooses an entry of a card's bubble. */
export async function fromBubble(text: string, entry: '赞' | '取消' | '评论') {
  const dots = inCard(text, '赞或评论')
  // The dots toggle the bubble, so clicking them while it is open would close it before the entry
  // is chosen.
  if (dots.getAttribute('aria-expanded') !== 'true') await user.click(dots)
  await user.click(inCard(text, entry))
}

/**
 * The options are spread last, so a test can log in as someone else.
 */
export const openMoments = (address: string, options: Parameters<typeof openApp>[1] = {}) =>
  openApp(`#/pages/find/${address}`, { as: shopper, ...options })

export async function openFeed(prepare?: () => unknown) {
  const app = await openMoments('moments/moments', { prepare })
  await app.see(garden)
  return app
}
