import { viewDocument } from '@/common/media/document'
import { loading, toast } from '@/kit/dialogs'

/** Opens a signed contract's PDF in the phone's viewer. Never rejects. */
export async function openSignedCopy(address: string | undefined, { silent = false } = {}) {
  const result = await viewDocument(address ?? '').finally(loading())
  if (result !== 'opened' && !silent) toast('下载失败')
}
