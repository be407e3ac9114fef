import { imgUrl } from '@/common/pictures/address'
import { draw, pictureSize } from '@/common/share/canvas'
import type { CreatedRow } from '../api'

const background = imgUrl('zozive_daz/static/meeting/formPoster.png')

/** The invitation to a form. Positions are pixels of the background, without which it rejects. */
export async function drawPoster({ title, qrcode }: CreatedRow, nickname: string) {
  const size = await pictureSize(background)
  if (!size) throw new Error("The poster's background can't be loaded")
  const line = { kind: 'text', color: '#333333', align: 'center', x: 260, width: 392, lineHeight: 40 } as const
  return draw({
    ...size,
    items: [
      { kind: 'picture', src: background, x: 0, y: 0, ...size },
      { kind: 'code', text: qrcode, x: 102, y: size.height - 0.87 * size.width, width: 310 },
      { ...line, text: `${nickname}邀请您参加`, size: 28, y: 90 },
      { ...line, text: `"${title}"`, size: 30, bold: true, y: 150 },
    ],
  })
}
