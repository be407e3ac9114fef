/*
 * Merges the three sets of handlers into one and loads the drawings for their effect.
 */
import './art'
import { consoleActions } from './console'
import { fillingActions } from './filling'
import { logActions } from './log'

export const form = { ...consoleActions, ...fillingActions, ...logActions }
