import type { Id } from '@/config/request'
import type { FreightEntry } from './api'
import { fees, type FreightDraft } from './draft'

/** What a save sends of a template, apart from the ids. */
export interface FreightBody {
  ft_title: string
  region_json_two: FreightEntry[]
  region_json_three: FreightEntry[]
  ftr_region_status?: 1 | string
}

/** Entries in the provinces' order, with only the fields that their state needs. */
export function newerBody({ ft_title, paid, refused, inProvinceOrder }: FreightDraft): FreightBody {
  const province = ({ ftr_province_id, ftr_province_name }: FreightEntry) => ({ ftr_province_id, ftr_province_name })
  return {
    ft_title,
    region_json_two: inProvinceOrder(paid).map(entry => ({
      ...province(entry),
      ...Object.fromEntries(fees.map(({ name }) => [name, entry[name]])),
    })),
    region_json_three: inProvinceOrder(refused).map(entry => ({
      ...province(entry),
      ftr_no_distribution: entry.ftr_no_distribution,
    })),
  }
}

/** Whole entries. For a change, the refused ones get the fields of a stored entry. */
export function olderBody({ ft_title, paid, refused }: FreightDraft, ft_id?: Id): FreightBody {
  const asStored = (entry: FreightEntry) => ({ ft_id, ftr_id: '', ftr_create_time: '', ...entry, ft_title: undefined })
  return {
    ft_title,
    region_json_two: paid,
    region_json_three: ft_id === undefined ? refused : refused.map(asStored),
    ftr_region_status: [paid.length && 2, refused.length && 3].filter(Boolean).join(',') || 1,
  }
}

/** The app has two editors for the same templates. This is how each of them saves. */
export const editors = {
  /** `pages/business/manageGoods/freightEdit` */
  newer: { bodyOf: newerBody, changesAsJson: true },
  /** `pages/business/storeManagement/editFreightTemplate` */
  older: { bodyOf: olderBody, changesAsJson: false },
}

/** A change carries its two lists as JSON texts. */
export const withListsAsText = (body: FreightBody) => ({
  ...body,
  region_json_two: JSON.stringify(body.region_json_two),
  region_json_three: JSON.stringify(body.region_json_three),
})
