import { imgUrl } from '@/common/pictures/address'
import { colors } from '@/kit/colors'
import type { Numeric } from './api'

export const communityPicture = (name: string) => imgUrl(`zozive_daz/static/user/rereda/${name}`)

/** Gains are red and losses green, as on a Chinese stock ticker. */
export function movementColor(points: Numeric, atZero = '#636363') {
  if (Number(points) > 0) return colors.accent
  return Number(points) < 0 ? colors.success : atZero
}
