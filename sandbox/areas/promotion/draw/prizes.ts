import { memory } from '../../../core/tables'

export interface Prize {
  id: number
  title: string
  /** Its share of the draws. 0: the app isn't told of it, and only the panel can make it win. */
  weight: number
}

/** The title of each draw's next prize, where a tester has fixed it. */
const fixedPrizes = memory('fixed prizes', () => new Map<string, string>())

export function prizeDraw<P extends Prize>(name: string, allPrizes: () => P[]) {
  const shown = () => allPrizes().filter(({ weight }) => weight)
  return {
    name,
    all: allPrizes,
    shown,
    get: (id: number) => allPrizes().find(prize => prize.id === id)!,
    fixed: () => fixedPrizes().get(name),
    fixNext: (title: string) => void fixedPrizes().set(name, title),
    pick(): P {
      const fixed = allPrizes().find(({ title }) => title === fixedPrizes().get(name))
      fixedPrizes().delete(name)
      const lots = shown().flatMap(prize => Array<P>(prize.weight).fill(prize))
      return fixed ?? lots[Math.floor(Math.random() * lots.length)]!
    },
  }
}
