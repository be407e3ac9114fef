/** For a read that events trigger in bursts: however many calls come while it runs, one more run follows. */
export function coalesce(read: () => Promise<unknown>) {
  let isReading = false
  let isStale = false
  return async function run() {
    isStale = isReading
    if (isReading) return
    isReading = true
    try {
      await read()
    } finally {
      isReading = false
      if (isStale) void run()
    }
  }
}
