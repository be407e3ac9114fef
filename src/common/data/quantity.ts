import { prompt, toast } from '@/kit/dialogs'

/** The number that the user typed, or undefined unless it is a whole number from 1 without a leading zero. */
export const typedCount = (text: string) => (/^[1-9]\d*$/.test(text) ? Number(text) : undefined)

interface QuantityPrompt {
  stock: number
  current: number
  /** The current quantity stands in the field instead of being its hint. */
  prefill?: boolean
  /** The toast for an entry above the stock. Left out: such an entry takes the whole stock. */
  tooMany?: string
}

/** Lets the user type a number of pieces. Undefined: cancelled, or refused with a toast. */
export async function askQuantity({ stock, current, prefill, tooMany }: QuantityPrompt): Promise<number | undefined> {
  const typed = await prompt({
    title: '请输入',
    message: `库存：${stock}`,
    inputmode: 'numeric',
    [prefill ? 'value' : 'hint']: String(current),
  })
  if (typed === undefined) return undefined
  const quantity = Number(typed)
  if (!Number.isInteger(quantity) || quantity < 1) return void toast('输入有误')
  if (quantity > stock && tooMany) return void toast(tooMany)
  return Math.min(quantity, stock)
}
