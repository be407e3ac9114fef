import type { FoundShop } from '../api'
import { firstNumber } from '../shops/shop'

export type BatchKind = 'contacts' | 'spreadsheet' | 'sms'
type Row = Pick<FoundShop, 'tel'>

/** Only a spreadsheet has a use for a shop without a number. */
export const isSelectable = (shop: Row, kind: BatchKind) => kind === 'spreadsheet' || !!firstNumber(shop)

/** The rows that a batch can take, those that it has, both in list order, and the mark of "全选". */
export function selectionOf<Shop extends Row>(rows: Shop[], kind: BatchKind, isActive: (shop: Shop) => boolean) {
  const selectable = rows.filter(shop => isSelectable(shop, kind))
  const selected = selectable.filter(isActive)
  const mark: 'none' | 'hollow' | 'filled' = !selectable.length
    ? 'none'
    : selected.length < selectable.length
      ? 'hollow'
      : 'filled'
  return { selectable, selected, mark }
}
