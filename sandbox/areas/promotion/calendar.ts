import { memory } from '../../core/tables'
import { day, hour } from '../../core/time'

const skipped = memory('days skipped', () => ({ days: 0 }))

/** The number of the present day in China's zone, for what is allowed once a day. */
export const today = () => Math.floor((Date.now() + 8 * hour) / day) + skipped().days
export const skipDay = () => void skipped().days++
