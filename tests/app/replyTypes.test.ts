/*
 * Tests how `restoreTypes` turns numbers and lists that the host sent in another form back into
 * their declared types.
 */
import { expect, test, vi } from 'vitest'

// The 1 stands for the second entry of this list, a record that contains itself through
// `children`.
vi.doMock('virtual:reply-types', () => ({
  default: [{ 'api/garden/beds': { data: { '*': 1 }, total: 0 } }, { id: -1, dry: 0, children: [1], tags: [] }],
}))

// Where the third value is undefined, the reply must stay as it was. An id becomes a number only
// if nothing is lost: "007" would turn into 7.
test.each([
  ['a flag', { data: { a: [{ dry: '0' }] } }, { data: { a: [{ dry: 0 }] } }],
  ['an amount', { total: '12.50' }, { total: 12.5 }],
  [
    'records within records',
    { data: { a: { children: [{ dry: '1' }] } } },
    { data: { a: { children: [{ dry: 1 }] } } },
  ],
  ['an id', { data: { a: { id: '12' } } }, { data: { a: { id: 12 } } }],
  ...['007', '12.50', '12345678901234567890', ''].map(id => [`the id "${id}"`, { data: { a: { id } } }, undefined]),
  [
    'empty lists',
    { data: { a: { tags: null, children: [{ children: null }] } } },
    { data: { a: { tags: [], children: [{ children: [] }] } } },
  ],
  ['a field declared as a text', { data: { a: { name: '12' } } }, undefined],
  ['what isn’t a number after all', { total: '1.2万', data: { a: { dry: null } } }, undefined],
  ['another type than declared', { data: '12' }, undefined],
] as [string, object, object | undefined][])('%s', async (_, sent, read = structuredClone(sent)) => {
  const { restoreTypes } = await import('@/config/replyTypes')
  expect(restoreTypes('api/garden/beds', sent)).toEqual(read)
})
