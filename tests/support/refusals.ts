import { log } from '../../sandbox/core/log'

/** Actions that the host has refused. A guest's 401 is left out: where it matters, the login page opens on top. */
export const refusedActions = () =>
  log()
    .filter(({ kind, reply }) => kind === 'api' && reply && ![200, 401].includes((reply as { code: number }).code))
    .map(({ what }) => what)
