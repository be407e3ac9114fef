import { addPreset, type Preset } from '../../sandbox/core/presets'

/** Sets what the host does with the next call of an action. Unless `outcome` says otherwise, it refuses with code 0. */
export const nextCall = (action: string, outcome: Partial<Preset> = {}) =>
  addPreset({ action, does: 'code', code: 0, msg: '', ms: 0, times: 1, ...outcome })

export const refuseOnce = (action: string, msg: string) => nextCall(action, { msg })

/** The host acts on the next call, but no usable reply comes. */
export const loseReply = (action: string) => nextCall(action, { does: 'http502' })
