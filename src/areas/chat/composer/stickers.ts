import { reactive, ref, shallowRef } from 'vue'
import { useSubmit } from '@/common/data/submit'
import { pickPictures, uploadPictures } from '@/common/pictures/upload'
import { parseRecord } from '@/common/data/parse'
import { accepted, request, Unanswered } from '@/config/request'
import type { LocalFile } from '@/kit/device'
import { loading, toast } from '@/kit/dialogs'
import type { OwnSticker, StickerPack } from './api'
import { readCdnFile } from './cdn'

export type Stickers = ReturnType<typeof useStickers>

/** The user's own stickers and the packs that everybody has. */
export function useStickers() {
  const expressList = shallowRef<OwnSticker[]>([])
  const faces = shallowRef<StickerPack[]>([])
  /** Delete mode: the pressed sticker shows 删除, then 确认删除. It outlasts a deletion, until the next tap. */
  const deleting = ref<{ id?: number; isConfirming?: boolean }>()

  async function getExpressList() {
    const data = await accepted(request('chat_emoji/index', {}, { isReturn: 1 }))
    expressList.value = data?.data ?? []
  }

  /** True if any picture could be uploaded and was added. */
  async function store(files: LocalFile[]) {
    const uploaded = await uploadPictures(files).catch(error => {
      if (!(error instanceof Unanswered)) throw error
    })
    if (!uploaded?.stored.length) return toast('图片上传失败')
    const contents = JSON.stringify(uploaded.stored.map(({ path }) => path))
    await accepted(request('chat_emoji/add', { contents }, { json: true }))
    return true
  }
  const { submit: addExpress } = useSubmit(
    async () => {
      const files = await pickPictures({ count: 9 })
      if (files.length && (await store(files).finally(loading('上传中')))) await getExpressList()
    },
    // The host may have them: added again, each would be there twice.
    { onLost: getExpressList, quick: true },
  )

  const { submit: remove } = useSubmit(async (ids: number) => {
    deleting.value = {}
    await accepted(request('chat_emoji/delete', { ids }).finally(loading('加载中')))
    await getExpressList()
  })

  const { submit: collect } = useSubmit(async (id: number) => {
    await accepted(request('chat_emoji/collect', { id }))
    toast('成功')
    await getExpressList()
  })

  void getExpressList()
  void readCdnFile('zozive_daz/static/js/face.json').then(json => {
    const packs = parseRecord(json)
    if (Array.isArray(packs)) faces.value = packs.filter(pack => Array.isArray(pack?.face))
  })

  return reactive({ expressList, faces, deleting, addExpress, remove, collect })
}
