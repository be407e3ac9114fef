import { computed, reactive, watchEffect } from 'vue'
import { useRecord } from '@/common/data/record'
import { useHostToggle } from '@/common/data/toggle'
import { request, Unanswered } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { listen } from '@/kit/events'
import { onShow, usePage } from '@/kit/pages'
import { isText, recordWith } from '@/kit/shape'
import type { Headline } from './api'

export interface HeadlineOptions {
  reloadOnShow?: boolean
  /** A tap on the collect button that led to the login page is carried out after the login. */
  collectsAfterLogin?: boolean
}

export type HeadlineState = ReturnType<typeof useHeadline>

/** The page's headline, with the user's praise and collection. */
export function useHeadline({ reloadOnShow, collectsAfterLogin }: HeadlineOptions) {
  const page = usePage<'pages/notice/detail'>()
  const { id = '' } = page.query
  const record = useRecord(() => request('system_notice/detail', { id }), {
    once: true,
    immediate: !reloadOnShow,
    shape: recordWith({ title: isText }),
  })
  if (reloadOnShow) onShow(record.load)
  watchEffect(() => page.setTitle(record.data?.title ?? ''))

  const isSet = (flag: 'is_praise' | 'is_collect') => record.data && record.data[flag] === 1
  const readFlag = async (flag: 'is_praise' | 'is_collect') => (await record.readNow().finally(loading()))[flag] === 1
  function change(changes: Partial<Headline>) {
    if (record.data) record.data = { ...record.data, ...changes }
  }
  // Never resent after a login: the state that it would flip is then another.
  const flip = (action: 'system_notice/praise' | 'system_notice/collect') =>
    request(action, { id }, { isAgain: 1 }).finally(loading())

  const setPraised = useHostToggle({
    event: 'headlinePraised',
    id: () => id,
    isKept: () => isSet('is_praise'),
    read: () => readFlag('is_praise'),
    send: () => flip('system_notice/praise'),
    onChange: isPraised =>
      change({ is_praise: isPraised ? 1 : 0, praise_count: (record.data?.praise_count ?? 0) + (isPraised ? 1 : -1) }),
  })

  /** The collected state that the user asked for when the host wanted a login. */
  let wantedAfterLogin: boolean | undefined
  const setCollected = useHostToggle({
    event: 'headlineCollected',
    id: () => id,
    isKept: () => isSet('is_collect'),
    read: () => readFlag('is_collect'),
    async send() {
      const wanted = !isSet('is_collect')
      const reply = await flip('system_notice/collect').catch(error => {
        if (collectsAfterLogin && error instanceof Unanswered && error.why === 'login') wantedAfterLogin = wanted
        throw error
      })
      if (reply.code === 200) toast(wanted ? '收藏成功' : '取消收藏成功')
      return reply
    },
    onChange: isCollected => change({ is_collect: isCollected ? 1 : 0 }),
  })

  listen('update', () => {
    const wanted = wantedAfterLogin
    wantedAfterLogin = undefined
    // `setCollected` reads the headline first.
    return wanted === undefined ? record.load() : setCollected(wanted)
  })

  return reactive({
    id,
    record,
    isPraised: computed(() => isSet('is_praise')),
    isCollected: computed(() => isSet('is_collect')),
    praise: () => setPraised(!isSet('is_praise')),
    collect: () => setCollected(!isSet('is_collect')),
  })
}
