import type { ShippableGoods, ShippingRecord } from '../api'

/** Whether the text has this name as a whole: "15斤装" doesn't have "5斤装". */
function hasName(text: string, name: string) {
  const parts = text.split(name)
  return parts.slice(1).some((after, i) => !/[\p{L}\p{N}.]$/u.test(parts[i]!) && !/^[\p{L}\p{N}]/u.test(after))
}

/**
 * The goods that the form starts with. Each SKU is a row, and only its title can tell which one the earlier shipment
 * took. Where that one is out of stock nothing is chosen: taking another instead would ship the wrong goods.
 */
export function findPreselected(
  goodsArray: ShippableGoods[],
  gid: string,
  earlier?: Pick<ShippingRecord, 'goods_name' | 'sku_name'>,
) {
  const candidates = goodsArray.filter(({ goods_id }) => !gid || String(goods_id) === gid)
  if (!earlier?.sku_name) return candidates[0]
  const { goods_name, sku_name } = earlier
  const namesNoVariant = ({ title }: ShippableGoods) => title.trim() === goods_name.trim()
  return (
    candidates.find(row => hasName(row.title.replace(goods_name, ' '), sku_name)) ?? candidates.find(namesNoVariant)
  )
}
