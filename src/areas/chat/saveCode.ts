import { useOpening } from '@/common/data/submit'
import { savePicture } from '@/common/media/album'
import type { DrawnCode } from '@/common/share/codePicture'
import { actionSheet, toast } from '@/kit/dialogs'

/** For a long press on the card of a QR code: offers to save its picture. */
export const useSavingCode = (code: DrawnCode) =>
  useOpening(async () => {
    if (!code.url || (await actionSheet(['保存到手机'])) === undefined) return
    const isSaved = await savePicture(code.url)
    if (isSaved !== undefined) toast(isSaved ? '保存成功' : '保存失败')
  }).submit
