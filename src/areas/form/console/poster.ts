/*
 * Draws two centred lines of text and the form's code over a background picture.
 */
import { imgUrl } from '@/common/pictures/address'
import { drawOn } from '@/common/share/canvas'
import type { CreatedRow } from '../api'

/** The invitation to a form. Positions are pixels of the background. */
export const drawPoster = ({ title, qrcode }: CreatedRow, nickname: string) =>
  drawOn(imgUrl('zozive_daz/static/meeting/formPoster.png'), ({ width, height }) => {
    const line = { kind: 'text', color: '#333333', align: 'center', x: 260, width: 392, lineHeight: 40 } as const
    // The code is placed from the bottom edge: on a background of 500 by 900 its y is 900 - 435 =
    // 465.
    return [
      { kind: 'code', text: qrcode, x: 102, y: height - 0.87 * width, width: 310 },
      { ...line, text: `${nickname}邀请您参加`, size: 28, y: 90 },
      { ...line, text: `"${title}"`, size: 30, bold: true, y: 150 },
    ]
  })
