/*
 * Publishes a draft as a moment. A submit first checks that nothing is missing and that someone is
 * logged in, then uploads the attachment, and only then sends the record, because that carries the
 * stored addresses. The helpers that build the source lean on the first check and don't repeat it.
 * After success the lists are told and the page closes.
 */
import { sendOnce } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import { noteUploader, uploadToStore } from '@/common/ossutil/uploadFile'
import type { ShareCard } from '@/common/share'
import { accepted, request, Unanswered } from '@/config/request'
import { openLogin, session } from '@/config/session'
import { loading, toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { usePage } from '@/kit/pages'
import type { MomentPage, NewMoment } from './api'
import type { Draft } from './draft'

type Source = Pick<NewMoment, 'source' | 'source_val'>

/**
 * Gives the first lack only, words before attachment. A share card whose code has not come yet
 * counts as missing, so a later tap can succeed.
 */
function whatIsMissing({ type, content, imageList, video, shareData }: Draft) {
  if (!content) return '请填写内容'
  if (type === 'image' && !imageList.tiles.length) return '请上传图片'
  if (type === 'video' && !video) return '请上传视频'
  if (type === 'share' && !shareData) return '获取分享参数失败'
  return undefined
}

/**
 * With id 12 and code "ab" the goods value is "12,ab"; without a code the card travels as JSON.
 */
function sharedSource({ id, source, title, image, codeNew }: ShareCard): Source {
  // Goods come with a share code. It credits the author, and names the group of a group buy.
  if (codeNew) return { source: 'goods', source_val: `${id},${codeNew}` }
  return { source: 'page', source_val: JSON.stringify({ id, source, name: title, thumb: image } satisfies MomentPage) }
}

async function videoSource({ file, cover }: NonNullable<Draft['video']>): Promise<Source> {
  // The rejection ends `send` before any moment is requested.
  const address = await uploadToStore(file, 'uploads/front/video/').catch(() => {
    toast('上传失败')
    throw new Unanswered('refused')
  })
  // Without a cover the address ends in "?w=0&h=0", which is read back as size 0.
  const { width = 0, height = 0 } = (await cover) ?? {}
  return { source: 'video', source_val: `${address}?w=${width}&h=${height}` }
}

/** Uploads what the draft holds. */
async function sourceOf({ type, imageList, video, shareData }: Draft): Promise<Source> {
  if (type === 'video') return videoSource(video!)
  if (type === 'share') return sharedSource(shareData!)
  // A draft opened without a type ends here too and is sent as text.
  if (type !== 'image') return { source: 'text' }
  const stored = await imageList.finish()
  return { source: 'image', source_val: JSON.stringify(stored.map(({ path }) => path)) }
}

/** Publishes the draft once and closes the page. After any failure the draft stays as it is. */
export function usePublishing(draft: Draft) {
  const page = usePage()
  const add = sendOnce((moment: NewMoment) => request('chat_moments/add', moment), draft.subject)

  async function send() {
    const checkUploader = noteUploader()
    const source = await sourceOf(draft)
    checkUploader()
    const { poiName: address = '', lan: longitude = '' as const, lat: latitude = '' as const } = draft.place ?? {}
    await accepted(add({ ...source, content: draft.content, address, longitude, latitude }))
  }

  return useSubmit(
    async () => {
      const missing = whatIsMissing(draft)
      if (missing) return toast(missing, { mask: true })
      if (!session.user) return void openLogin()
      // `loading()` runs right away; what it returns is called once `send` settles, whether it
      // succeeded or failed.
      await send().finally(loading())
      toast('发表成功', { icon: 'success' })
      // Reached only after the host accepted. With the words gone, another tap stops at the check
      // for missing content.
      draft.content = ''
      publish('momentsList', 1)
      await page.close()
    },
    {
      lost: '发表动态失败',
      onLost: () => publish('momentsList', 1),
      // Words that are kept stay for the next time.
      input: () => [
        !draft.subject && draft.content,
        draft.imageList.tiles.map(({ src }) => src),
        draft.video?.file.path,
        draft.place,
      ],
    },
  )
}
