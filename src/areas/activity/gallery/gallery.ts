import { computed, reactive, ref, watch } from 'vue'
import { useRecord } from '@/common/data/record'
import { useGalleryChanges, type MediaKind } from '@/common/media/gallery'
import { request, type Id } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { onPullDown } from '@/kit/pages'
import { recordWith } from '@/kit/shape'

/** An activity's photos and videos, with the choice of those to delete. */
export function useActivityGallery(id: Id) {
  const activity = useRecord(() => request('activity/show', { activity_id: id }), { shape: recordWith() })
  const media = computed(() => ({ image: activity.data?.images ?? [], video: activity.data?.videos ?? [] }))
  const kind = ref<MediaKind>('image')
  const urls = computed(() => media.value[kind.value])

  const isDeleting = ref(false)
  /** Outlives the delete mode after a refusal, so that the user needn't choose again. */
  const chosen = reactive(new Set<string>())
  watch(media, () => {
    chosen.clear()
    isDeleting.value = false
  })
  onPullDown(activity.load)

  const { add, remove } = useGalleryChanges({
    store: (type, added) => request('activity/fileStore', { id, type, value: added.join(',') }),
    destroy: (type, removed) => request('activity/fileDestroy', { id, type, value: removed.join(',') }),
    record: activity,
    uploadFailed: { image: '图片上传失败', video: '视频上传失败' },
    storeLost: '图片上传失败',
  })

  function switchTo(other: MediaKind) {
    if (other === kind.value) return
    if (isDeleting.value) toast('请先取消删除')
    else kind.value = other
  }
  function cancelDelete() {
    isDeleting.value = false
    for (const url of urls.value) chosen.delete(url)
  }
  async function confirmDelete() {
    isDeleting.value = false
    const toDelete = urls.value.filter(url => chosen.has(url))
    if (toDelete.length) await remove(kind.value, toDelete)
    else toast('请选择需要删除的项')
  }

  return reactive({
    activity,
    media,
    kind,
    urls,
    canEdit: computed(() => activity.data?.is_show_permission === 1),
    isDeleting,
    chosen,
    toggle: (url: string) => chosen.delete(url) || chosen.add(url),
    switchTo,
    cancelDelete,
    confirmDelete,
    add,
  })
}
