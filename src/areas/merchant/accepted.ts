import { requireCode } from '@/common/data/reply'
import { Unanswered } from '@/config/request'
import { toast } from '@/kit/dialogs'

/** As `accepted`, but a success is toasted too, in the host's words if it sends any. `options` holds for either toast. */
export async function acceptedWithToast(
  call: Promise<{ code: number; msg: string }>,
  options?: Parameters<typeof toast>[1],
) {
  const { code, msg } = requireCode(await call)
  toast(code === 200 ? msg || '操作成功' : msg, options)
  if (code !== 200) throw new Unanswered('refused')
}
