/** Lengths may be given for a screen of 750: "200rpx". */
export const cssLength = (length: string) => length.replace(/([\d.]+)rpx/g, 'calc($1 * var(--rpx))')
