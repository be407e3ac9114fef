import { scoped } from './scoped'

const quiet = scoped(false)

/** Calls that `run` starts synchronously show nothing of themselves: no mask, no offline toast, no login page. */
export const quietly = <T>(run: () => T): T => quiet.during(true, run)
export const isQuiet = quiet.get
