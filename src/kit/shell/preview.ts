import { showImagePreview } from 'vant/es/image-preview'
import 'vant/es/image-preview/style'

export function preview(images: string[], startPosition: number) {
  showImagePreview({ images, startPosition, teleport: '#app', closeable: true, overlayStyle: { background: '#000' } })
}
