/** What `<OrderSheet>` shows of an order or a refund. Each page has a function that makes one from the host's record. */
export interface Sheet {
  state?: { title: string; icon: string; note?: string }
  person?: { name: string; phone?: string; address?: string }
  blocks: SheetBlock[]
}

/** One card. */
export interface SheetBlock {
  title?: string
  /** At the right of the title. */
  aside?: string
  /** A small picture above the facts. */
  stamp?: string
  goods?: SheetGoods[]
  facts?: SheetFact[]
  /** A tap previews them. */
  pictures?: string[]
}

export interface SheetGoods {
  picture: string
  title: string
  spec?: string
  /** At the right of the title. */
  price?: string
  count?: string | number
  /** Below the title. */
  figures?: string[]
  /** Below the line. */
  facts?: SheetFact[]
}

export interface SheetFact {
  title: string
  value: string | number
  isHighlighted?: boolean
  /** A long press copies the value. */
  isCopyable?: boolean
}

export interface SheetAction {
  text: string
  run: () => unknown
  isSecondary?: boolean
}

export const fact = (title: string, value: string | number, more?: Partial<SheetFact>): SheetFact => ({
  title,
  value,
  ...more,
})
