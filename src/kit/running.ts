/** Aborted when the app ends, which only tests do. */
export const running = new AbortController()
