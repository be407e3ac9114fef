/** Converts lengths from a 750-wide design, such as "200rpx", to CSS. */
export const cssLength = (length: string) => length.replace(/([\d.]+)rpx/g, 'calc($1 * var(--rpx))')
