import type { Handlers } from './host'

/** What the app asks as it starts. */
export const start = {
  'user/systemViewUpdate': () => null,
  'index/config': (_, { origin }) => ({ ws_content: `${origin.replace(/^http/, 'ws')}/channel` }),
} satisfies Partial<Handlers>
