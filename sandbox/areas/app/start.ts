import type { Handlers } from '../../core/handlers'
import { hostConfig } from '../mall/home'

/** Actions that the app calls at launch. */
export const startActions = {
  'user/systemViewUpdate': () => null,
  'index/config': (_, { origin }) => ({
    ws_content: `${origin.replace(/^http/, 'ws')}/channel`,
    ...hostConfig(origin),
  }),
} satisfies Partial<Handlers>
