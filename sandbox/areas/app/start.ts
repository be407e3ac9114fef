import type { Handlers } from '../../core/handlers'
import { hostConfig } from '../mall/home'

/** What the app asks as it starts. */
export const startActions = {
  'user/systemViewUpdate': () => null,
  'index/config': (_, { origin }) => ({
    ws_content: `${origin.replace(/^http/, 'ws')}/channel`,
    ...hostConfig(origin),
  }),
} satisfies Partial<Handlers>
