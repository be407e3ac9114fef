import { computed, reactive, ref, watch } from 'vue'
import { usePagedList } from '@/common/data/list'
import { useSubmit } from '@/common/data/submit'
import { accepted, request, type Id } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { onPullDown, openPage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import type { ListKind, Video } from '../api'
import { fetchUserVideos } from '../lists'

const deleteActions = ['video/deleteVideoById', 'video/deleteLikeVideoById'] as const

/** A creator's works and likes, with the edit mode in which the own ones are deleted. */
export function useVideoGrids(user_id: Id) {
  const options = { once: true, immediate: false, pullDown: false, silent: true }
  const tabBars = ([0, 1] as const).map(kind => usePagedList(page => fetchUserVideos(kind, page, user_id), options))
  const currentindex = ref<ListKind>(0)
  const list = computed(() => tabBars[currentindex.value]!)
  watch(list, shown => shown.rows.length || shown.reload(), { immediate: true })

  const edit = ref(false)
  const isConfirming = ref(false)
  const box = reactive(new Set<Id>())
  const isTicked = (video: Video) => box.has(video.id)
  watch(edit, () => {
    isConfirming.value = false
    box.clear()
  })

  function reload() {
    box.clear()
    return list.value.reload()
  }
  onPullDown(reload)

  function switchCheckbox(video: Video, position: number) {
    if (edit.value) return void (box.delete(video.id) || box.add(video.id))
    storage.set('user_id', user_id)
    storage.set('type', currentindex.value)
    storage.set('play_index', position)
    void openPage('pages/video/playVideo', {}, { id: video.id })
  }

  const { submit: deleteTicked, busy: isDeleting } = useSubmit(
    async () => {
      const [kind, from] = [currentindex.value, list.value]
      const ticked = from.rows.filter(isTicked)
      if (!ticked.length) return toast('请选择要删除的视频')
      await accepted(request(deleteActions[kind], { id: ticked.map(({ id }) => id).join() }))
      // The players show the same videos, and their hearts.
      for (const { id } of ticked) {
        if (kind === 1) publish('videoLiked', { id, isKept: false })
        else publish('videoDeleted', id)
      }
      edit.value = false
      from.drop(...ticked) // they are gone even if the reload fails
      void from.reload()
    },
    { onLost: () => list.value.reload() },
  )

  return reactive({ currentindex, list, edit, isConfirming, isDeleting, isTicked, switchCheckbox, deleteTicked })
}
