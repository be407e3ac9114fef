import { table } from './memory'

/** What the host shall answer, whatever is true: for trying out how the app bears it. */
export interface Preset {
  id: number
  /** As "goods/detail"; empty: every action. */
  action: string
  does: 'code' | 'http500' | 'text' | 'delay' | 'silence'
  code: number
  msg: string
  ms: number
  /** How many calls it is for; 0: until it is removed. */
  times: number
}
export const presets = table<Preset>('presets')

/** The preset for a call, one use less. */
export function takePreset(action: string) {
  const found = presets.find(preset => !preset.action || preset.action.toLowerCase() === action.toLowerCase())
  if (found?.times && !--found.times) presets.remove(found)
  return found
}
