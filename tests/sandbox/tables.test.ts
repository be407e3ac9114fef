/*
 * Claiming a table name a second time has to fail at once.
 */
import { expect, test } from 'vitest'
import { table } from '../../sandbox/core/tables'

test('a second table of the same name throws instead of sharing rows', () => {
  table('beds')
  expect(() => table('beds')).toThrow('two tables named "beds"')
})
