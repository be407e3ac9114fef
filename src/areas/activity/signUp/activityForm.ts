import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import { listOf, recordWith } from '@/kit/shape'
import type { ActivityRecord } from '../api'
import { activityFields } from './fields'

/** Loads what an activity's form is made of. Without the service options the form still shows. */
export function useActivityForm(activity_id: string) {
  const services = useRecord(() => request('activity/serviceOptionIndex', { activity_id }), { once: true })
  const activity = useRecord(() => request('activity/show', { activity_id }), {
    once: true,
    shape: recordWith({ apply_detail: listOf(recordWith()) }),
  })
  const serviceOptions = () => services.data?.data?.map(({ id, name }) => ({ value: id, text: name })) ?? []

  return { activity, fieldsOf: ({ apply_detail }: ActivityRecord) => activityFields(apply_detail, serviceOptions) }
}
