/** The marks of a value axis from 0 in round steps, the last of which is at least `highest`. */
export function axisTicks(highest: number, divisions = 5) {
  const leastStep = Math.max(1, highest / divisions)
  const magnitude = 10 ** Math.floor(Math.log10(leastStep))
  const step = [1, 2, 3, 4, 5, 6, 8, 10].map(factor => factor * magnitude).find(size => size >= leastStep)!
  return Array.from({ length: divisions + 1 }, (_, index) => index * step)
}
