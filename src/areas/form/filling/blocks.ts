import type { Field, FieldSettings } from '../fields/field'
import { typeOf } from '../fields/types'

interface FieldBlock {
  /** The index of its first field in the form. */
  start: number
  fields: Field[]
  /** None of its fields has a popup, so the browser may skip it while it is out of sight. */
  isContained: boolean
}

const blockSize = 20

/** Groups neighbouring fields, because the browser checks every element with `content-visibility` in every frame. */
export function blocksOf(fields: Field[], settings: FieldSettings) {
  const blocks: FieldBlock[] = []
  for (const [start, field] of fields.entries()) {
    const { isContained = false } = typeOf(field.type, settings)
    const last = blocks.at(-1)
    if (last?.isContained === isContained && last.fields.length < blockSize) last.fields.push(field)
    else blocks.push({ start, fields: [field], isContained })
  }
  return blocks
}
