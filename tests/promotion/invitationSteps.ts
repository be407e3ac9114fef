import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, vi } from 'vitest'
import { openingBalances } from '../../sandbox/core/money'
import { isShown } from '../support/app'
import { owned } from '../support/balances'

/** Has a past in all three programmes. */
export const veteran = '13800000003'

/** By how many cents a user's energy balance has changed. */
export const gainOf = (id: number) => owned(id, 'balance') - openingBalances.balance

/** The first shown card that holds all of these texts. */
export const cardWith = (...texts: string[]) =>
  vi.waitFor(() => {
    const cards = screen.queryAllByRole('article').filter(isShown)
    const found = cards.find(card => texts.every(text => card.textContent!.includes(text)))
    expect(found, texts.join(', ')).toBeDefined()
    return found!
  })

export const tapOnCard = async (text: string, button: string) =>
  user.click(await within(await cardWith(text)).findByRole('button', { name: button }))

export const sentCards = ({ asked }: { asked: { kind: string; fields: unknown }[] }) =>
  asked.filter(({ kind }) => kind === 'wechatShare').map(({ fields }) => fields)
