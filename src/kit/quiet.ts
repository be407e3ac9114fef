let quiet = false

/** Calls that `run` starts synchronously show nothing of themselves: no mask, no offline toast, no login page. */
export function quietly<T>(run: () => T): T {
  quiet = true
  try {
    return run()
  } finally {
    quiet = false
  }
}
export const isQuiet = () => quiet
