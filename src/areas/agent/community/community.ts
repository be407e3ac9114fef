import { computed, reactive, ref, watch } from 'vue'
import { useFilter } from '@/common/data/filter'
import { usePagedList } from '@/common/data/list'
import { useRecord } from '@/common/data/record'
import { request, type Id } from '@/config/request'
import { loading } from '@/kit/dialogs'
import { onPullDown } from '@/kit/pages'
import { recordWith } from '@/kit/shape'
import type { Figure } from '../api'
import type { Activity } from './api'
import { memberKinds } from './kinds'

export type MemberFilter = ReturnType<typeof useCommunity>['filter']

/** The agent's community: his card, and the members of one kind under one filter for both kinds. */
export function useCommunity() {
  const tab = ref(1)
  const kind = computed(() => memberKinds[tab.value]!)

  const filter = useFilter({ is_active: '' as Activity, levels: [] as Id[] }, { staysOpen: true })
  const list = usePagedList(
    page =>
      request(kind.value.action, { page, levels: filter.applied.levels.join(), is_active: filter.applied.is_active }),
    { of: tab },
  )
  // The present members stay until others have come, behind the open filter.
  watch(
    () => filter.applied,
    () => list.reload().finally(loading()),
  )
  watch(
    () => list.loaded,
    loaded => loaded && (filter.isOpen = false),
  )

  const home = useRecord(() => request('share_stat/home'), { shape: recordWith({ userinfo: recordWith() }) })
  onPullDown(home.load)

  /** By tab: how many members its list has under the filter. Until it has been read, the card's count stands there. */
  const totals = reactive<Figure[]>([])
  watch(
    () => list.fields,
    fields => fields?.total !== undefined && (totals[tab.value] = fields.total),
  )
  const tabTitles = computed(() =>
    memberKinds.map(({ title, count }, at) => `${title}（${totals[at] ?? home.data?.userinfo[count] ?? 0}）`),
  )

  return { home, tab, tabTitles, kind, list, filter }
}
