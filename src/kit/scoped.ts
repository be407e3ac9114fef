/** A value that differs while a function runs. What that function does after an `await` reads the usual value again. */
export function scoped<Value>(usual: Value) {
  let current = usual
  return {
    get: () => current,
    during<Result>(value: Value, run: () => Result): Result {
      const outer = current
      current = value
      try {
        return run()
      } finally {
        current = outer
      }
    },
  }
}
