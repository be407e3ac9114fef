import { computed, ref, watch } from 'vue'
import { getUserInfo } from '@/common/app/userInfo'
import { TXIM } from '@/common/tim'
import { session } from '@/config/session'
import { toast } from '@/kit/dialogs'
import { hasNetwork } from '@/kit/native'
import { onShow } from '@/kit/pages'
import { fetchRecommended, fetchUserVideos } from '../lists'
import { useVideoList, type VideoList } from '../player/list'
import { usePlayback } from '../player/playback'

/** An expired login must not hide the videos behind the login page. */
async function readUser() {
  const { token } = session
  try {
    return await getUserInfo({ isLogin: 2 })
  } catch (error) {
    if (session.token === token) throw error
    return getUserInfo({ isLogin: 2 }) // the host has only renewed the token
  }
}
async function refreshUser() {
  if (!session.user) return
  void TXIM.getChatDot()
  const { data } = await readUser()
  if (data?.user) session.patch({ avatar: data.user.avatar, nickname: data.user.nickname })
}

/** The video tab: the liked videos on the left, the recommended ones on the right. */
export function useFeed() {
  const startIfShown = (at: number) => () => tabBarIndex.value === at && playback.resumeSoon()
  const likeList = useVideoList(page => fetchUserVideos(1, page), { onOpened: startIfShown(0) })
  const recommendList = useVideoList(fetchRecommended, { onOpened: startIfShown(1) })
  const lists: VideoList[] = [likeList, recommendList]

  const tabBarIndex = ref(1)
  const tabItem = computed(() => lists[tabBarIndex.value]!)
  const hasVideo = () => tabItem.value.rows.length > 0
  const playback = usePlayback(hasVideo)
  const loadIfEmpty = () => hasVideo() || tabItem.value.more()
  watch(tabBarIndex, loadIfEmpty)

  const isNetwork = ref(true)
  function getNetwork(text = '当前无网络，请检查网络') {
    isNetwork.value = hasNetwork()
    if (!isNetwork.value) toast(text)
    return isNetwork.value
  }
  function netRefresh() {
    if (!getNetwork('暂无网络连接，请检查网络')) return
    void loadIfEmpty()
    void refreshUser()
  }
  const showsNoNetwork = computed(() => !isNetwork.value && !hasVideo())

  onShow(() => {
    if (!getNetwork()) return
    if (!recommendList.rows.length) void loadIfEmpty()
    void refreshUser()
  })

  return { lists, tabBarIndex, playback, showsNoNetwork, getNetwork, netRefresh }
}
