/*
 * Merges the book handlers; importing the pictures registers them.
 */
import { cardActions } from './cards'
import './pictures'
import { readerActions } from './reader'
import { shelfActions } from './shelf'

export const bookActions = { ...cardActions, ...readerActions, ...shelfActions }
