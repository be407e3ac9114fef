/** What one bean is worth, in yuan. */
export const beanRatio = 0.3939

export const beansFor = (cents: number, round = Math.ceil) => round(cents / 100 / beanRatio)
