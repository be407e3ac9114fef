const width = 540
const height = 960

export interface Beauty {
  /** Skin smoothing and whitening, 0 to 9. */
  beauty: number
  whiteness: number
}

function createCanvas(width: number, height: number) {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  return { canvas, context: canvas.getContext('2d', { alpha: false })! }
}

/** The one canvas that is previewed and encoded, so that no change of source restarts the stream. */
export function createPicture() {
  const { canvas, context } = createCanvas(width, height)
  const soft = createCanvas(width / 4, height / 4)

  function place(source: CanvasImageSource, sourceWidth: number, sourceHeight: number, fit: 'cover' | 'contain') {
    if (!sourceWidth) return
    const scale = (fit === 'cover' ? Math.max : Math.min)(width / sourceWidth, height / sourceHeight)
    const [w, h] = [sourceWidth * scale, sourceHeight * scale]
    context.drawImage(source, (width - w) / 2, (height - h) / 2, w, h)
  }

  function drawDark() {
    context.fillStyle = '#16171b'
    context.fillRect(0, 0, width, height)
  }

  return {
    canvas,
    drawDark,
    drawImage(image: HTMLImageElement) {
      drawDark()
      place(image, image.naturalWidth, image.naturalHeight, 'cover')
    },
    drawScreen(video: HTMLVideoElement) {
      drawDark()
      place(video, video.videoWidth, video.videoHeight, 'contain')
    },
    /** Blends instead of using `context.filter`, which iOS lacks and which is slow without a GPU. */
    drawCamera(video: HTMLVideoElement, { beauty, whiteness }: Beauty) {
      // A camera that is being switched has no frame: the last one stays, and isn't filtered twice.
      if (video.readyState < video.HAVE_CURRENT_DATA) return
      place(video, video.videoWidth, video.videoHeight, 'cover')
      context.save()
      if (beauty) {
        soft.context.drawImage(canvas, 0, 0, soft.canvas.width, soft.canvas.height)
        context.globalAlpha = beauty * 0.06
        context.drawImage(soft.canvas, 0, 0, width, height)
      }
      if (whiteness) {
        context.globalAlpha = whiteness * 0.016
        context.fillStyle = '#fff1ee'
        context.fillRect(0, 0, width, height)
      }
      context.restore()
    },
  }
}
