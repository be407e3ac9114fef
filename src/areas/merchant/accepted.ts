import { accepted } from '@/config/request'
import { toast } from '@/kit/dialogs'

/** As `accepted`, and a success is toasted too, in the host's words if it sends any. */
export async function acceptedWithToast<Data>(
  call: Promise<{ code: number; msg: string; data?: Data }>,
  options?: Parameters<typeof toast>[1],
): Promise<Data> {
  const data = await accepted(call)
  toast((await call).msg || '操作成功', options)
  return data
}
