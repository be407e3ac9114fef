/** The host decides which favourites each `type` selects. */
export const favouriteFilters = [
  { type: '1', label: '最近使用', icon: 'i-ri-time-line' },
  { type: '2', label: '图片与视频', icon: 'i-ri-image-line' },
  { type: '3', label: '语音', icon: 'i-ri-mic-line' },
  { type: '4', label: '链接', icon: 'i-ri-link' },
  { type: '5', label: '位置', icon: 'i-ri-map-pin-line' },
  { type: '6', label: '文件', icon: 'i-ri-file-text-line' },
]
