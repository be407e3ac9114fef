import { showImagePreview, type ImagePreviewOptions } from 'vant/es/image-preview'
import 'vant/es/image-preview/style'
import type { PreviewChoice } from '../device'
import { actionSheet } from '../dialogs'

export const preview = (images: string[], startPosition: number, menu?: string[]) =>
  new Promise<PreviewChoice | undefined>(settle => {
    async function onLongPress({ index }: { index: number }) {
      const entry = menu && (await actionSheet(menu))
      if (entry === undefined) return
      settle({ entry, at: index })
      ;(viewer as unknown as { close(): void }).close()
    }
    const options: ImagePreviewOptions = { images, startPosition, teleport: '#app', closeable: true }
    // Vant hands every option to its component, and keeps it for the next call unless that replaces it.
    const listeners = { onLongPress, onClose: () => settle(undefined) }
    const viewer = showImagePreview({ ...options, ...listeners, overlayStyle: { background: '#000' } })
    if (!menu) settle(undefined)
  })
