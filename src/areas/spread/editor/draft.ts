import { trackEdits } from '@/common/data/edits'
import { useSubmit } from '@/common/data/submit'
import { useNotice } from '@/common/navigation/notice'
import { accepted } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { usePage } from '@/kit/pages'
import type { Activity, ActivityFields } from '../api'

export interface Draft {
  fields: ActivityFields
  /** The three regions' names, joined by "-". */
  addressName: string
}

/** An empty draft, or that of a stored activity. */
export const draftOf = (stored: Partial<Activity> = {}): Draft => ({
  fields: {
    leader_name: stored.leader_name ?? '',
    leader_tel: stored.leader_tel ?? '',
    name: stored.name ?? '',
    start_at: stored.start_at ?? '',
    end_at: stored.end_at ?? '',
    province_id: stored.province_id ?? '',
    city_id: stored.city_id ?? '',
    district_id: stored.district_id ?? '',
    address: stored.address ?? '',
    longitude: stored.longitude ?? '',
    latitude: stored.latitude ?? '',
  },
  addressName: [stored.province_name, stored.city_name, stored.district_name].filter(Boolean).join('-'),
})

/** The place is one entry: one version's region with another's street would lead nowhere. */
const entriesOf = ({ province_id, city_id, district_id, address, longitude, latitude, ...rest }: ActivityFields) => ({
  ...rest,
  place: [province_id, city_id, district_id, address, longitude, latitude] as const,
})

/** For all saves of one form: gives what to send of it, so that a change made on another phone meanwhile stays. */
export function trackActivity(loaded: ActivityFields) {
  const merge = trackEdits(entriesOf(loaded))
  return (edited: ActivityFields, current: ActivityFields): ActivityFields => {
    const { place, ...rest } = merge(entriesOf(edited), entriesOf(current))
    const [province_id, city_id, district_id, address, longitude, latitude] = place
    return { ...rest, province_id, city_id, district_id, address, longitude, latitude }
  }
}

/** Checks and sends a draft. After a success, and after no answer, the list below reads the user's activities again. */
export function useSaveDraft(how: {
  check: () => string | false | undefined
  send: () => Promise<{ code: number; msg: string }>
  success: string
  input: () => unknown
}) {
  const page = usePage()
  const tell = useNotice()
  const { submit } = useSubmit(
    async () => {
      const problem = how.check()
      if (problem) return toast(problem)
      await accepted(how.send().finally(loading()))
      publish('onSpread', 'add')
      await tell({ title: '提示', content: how.success })
      await page.close()
    },
    { input: how.input, onLost: () => publish('onSpread', 'add') },
  )
  return submit
}
