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

const isHome = recordWith({ userinfo: recordWith() })

/** The agent's community: his card, and the members of one kind under one filter for both kinds. */
export function useCommunity() {
  const tab = ref(1)
  const kind = computed(() => memberKinds[tab.value]!)

  const filter = useFilter({ is_active: '' as Activity, levels: [] as Id[] }, { staysOpen: true })
  const list = usePagedList(
    page =>
      request(kind.value.action, { page, levels: filter.applied.levels.join(), is_active: filter.applied.is_active }),
    { of: tab, immediate: false, pullDown: false },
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

  /** By tab. The card gives the first counts; from then on each list's own `total` holds. */
  const counts = reactive<Figure[]>([])
  watch(
    () => list.fields,
    fields => fields?.total !== undefined && (counts[tab.value] = fields.total),
    { flush: 'sync' },
  )
  const tabTitles = computed(() => memberKinds.map(({ title }, at) => `${title}（${counts[at] ?? 0}）`))

  let firstPage: Promise<void> | undefined
  /** The members are read after the card, but not when only the card is read again. */
  let awaitsMembers = true
  const home = useRecord(
    async () => {
      const reply = await request('share_stat/home')
      if (reply.code === 200 && isHome(reply.data)) {
        memberKinds.forEach(({ count }, at) => (counts[at] ??= reply.data.userinfo[count]))
        if (awaitsMembers) firstPage = list.reload() // here, so that the request doesn't wait for the page's slide
        awaitsMembers = false
      }
      return reply
    },
    { shape: isHome },
  )
  onPullDown(() => {
    awaitsMembers = true
    return home.load().then(() => firstPage)
  })

  return { home, tab, tabTitles, kind, list, filter }
}
