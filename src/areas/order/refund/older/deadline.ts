import { twoDigits } from '@/common/format/numbers'

/** The time left for sending the goods back. `endTime` is in Unix seconds, `now` in milliseconds. */
export function timeLeftText(endTime: number, now: number) {
  const left = endTime - Math.floor(now / 1000)
  if (left < 0) return '已到期'
  return `还剩:${twoDigits(left / 86_400)}天${twoDigits((left / 3600) % 24)}时${twoDigits((left % 3600) / 60)}分`
}
