/*
 * Joins the member directory's three parts: the filter, the paged list and the choices offered by
 * the filter. The list reads directory 4 with the applied filter, while the choices arrive in a
 * request of their own. Once they are there, their valid defaults are applied to the filter, which
 * the list follows through `of`.
 */
import { computed, watch } from 'vue'
import { usePagedList } from '@/common/data/list'
import { useRecord } from '@/common/data/record'
import { useRegionFilter } from '@/common/regions/filter'
import { request } from '@/config/request'
import { recordWith } from '@/kit/shape'
import type { Named, Numeric } from '../api'
import { readDirectory } from './kinds'

/** A default counts only if an entry has it. */
const defaultOf = (entries: Named[] | undefined, id: Numeric) => (entries?.some(entry => entry.id === id) ? id : '')

/** The member directory, with its filter by type, honour and region. */
export function useMembers() {
  const filter = useRegionFilter({ type: '' as Numeric, honour: '' as Numeric })
  const list = usePagedList(
    page =>
      readDirectory(4, {
        page,
        ...filter.ids(),
        sg_level_id: filter.applied.type,
        honor_level_id: filter.applied.honour,
      }),
    { of: () => filter.applied },
  )

  const choices = useRecord(() => request('social_group/iaIndexSearchConf'), {
    once: true,
    shape: recordWith(),
    duringSlide: true,
  })
  watch(
    () => choices.data!,
    ({ sg_level_list, honor_level_list, default_sg_level_id, default_honor_level_id }) => {
      // Ids are compared strictly: a default "3" doesn't match an entry whose id is 3 and gives
      // the empty value, meaning no restriction.
      const type = defaultOf(sg_level_list, default_sg_level_id)
      const honour = defaultOf(honor_level_list, default_honor_level_id)
      // Page 1 went out before the defaults were known.
      if (type !== '' || honour !== '') filter.apply({ type, honour })
    },
  )

  const types = computed(() => (choices.data?.sg_level_list ?? []).map(({ id, name }) => ({ key: id, text: name })))
  const honours = computed(() =>
    (choices.data?.honor_level_list ?? []).map(({ id, name, icon }) => ({ key: id, text: name, icon })),
  )
  // Undefined while the applied type is empty or the choices haven't come.
  const typeName = computed(() => types.value.find(({ key }) => key === filter.applied.type)?.text)
  return { list, filter, types, honours, typeName }
}
