import { requireCode } from '@/common/data/reply'
import { useSubmit } from '@/common/data/submit'
import { useNotice } from '@/common/navigation/notice'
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

/** Checks and sends a draft. After a success, and after no answer, the list below reads the user's activities again. */
export function useSaveDraft(how: {
  check: () => string | false | undefined
  send: () => Promise<{ code: number; msg: string }>
  success: string
  input: () => unknown
  isNew?: boolean
}) {
  const page = usePage()
  const tell = useNotice()
  const { submit } = useSubmit(
    async () => {
      const problem = how.check()
      if (problem) return toast(problem)
      const { code, msg } = requireCode(await how.send().finally(loading()))
      if (code !== 200) return toast(msg)
      publish('onSpread', 'add')
      await tell({ title: '提示', content: how.success })
      await page.close()
    },
    { confirmsResend: how.isNew, input: how.input, onLost: () => publish('onSpread', 'add') },
  )
  return submit
}
