import type { AddressRegion, ShopAddress } from './api'

/** The three names without a separator; empty for no region. */
export const regionText = (region: AddressRegion | undefined) =>
  [region?.province_name, region?.city_name, region?.district_name].join('')

/** An address's line without the names of its region at the start. */
export function detailOf(row: ShopAddress) {
  const [line, names] = [row.address ?? '', regionText(row)]
  return line.startsWith(names) ? line.slice(names.length) : line
}
