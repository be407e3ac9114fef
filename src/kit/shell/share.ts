import { copyText, type LocalFile, type SystemShare } from '../device'
import { toast } from '../dialogs'
import { blobAt } from '../localFile'
import { installed } from '../native'
import { ensureFreshTap } from './freshTap'
import { download } from './save'

export async function share({ file: localFile, ...texts }: SystemShare) {
  const file = localFile && (await read(localFile))
  try {
    if (!installed) return await shareInBrowser(texts, file)
    await shareInApp(texts, file)
    return true
  } catch (error) {
    // Closing the sheet is reported as an error: an AbortError by browsers, "Share canceled" by the plugin.
    if (!/abort|cancel/i.test(String(error))) throw error
    return false
  }
}

const read = async ({ path, name, type }: LocalFile) => new File([await blobAt(path)], name, { type })

async function shareInApp(texts: ShareData, file?: File) {
  const { Share } = await import('@capacitor/share')
  const { writeToCache } = await import('./files')
  const { title, text, url } = texts
  await Share.share({ title, text, url, files: file && [await writeToCache(file)] })
}

async function shareInBrowser(texts: ShareData, file?: File) {
  const content = { ...texts, ...(file && { files: [file] }) }
  if (!navigator.canShare?.(content)) return withoutSheet(texts, file).then(() => true)
  // Fetching the file may have taken its time.
  if (!(await ensureFreshTap({ content: '内容已准备好', ok: '分享' }))) return false
  try {
    await navigator.share(content)
  } catch (error) {
    // Some browsers refuse a type of file only now, spreadsheets among them.
    if ((error as Error).name !== 'NotAllowedError') throw error
    await withoutSheet(texts, file)
  }
  return true
}

async function withoutSheet({ text, url }: ShareData, file?: File) {
  if (file) return download(file)
  await copyText([text, url].filter(Boolean).join(' '))
  toast('已复制，去粘贴分享吧')
}
