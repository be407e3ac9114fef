/* By extension, without the dot. */
export const isVideo = (extension: string) => /^(mp4|avi|rmvb|wmv|mkv|mov|flv|m4v|f4v)$/i.test(extension)
export const isImage = (extension: string) => /^(png|gif|jpe?g|bmp)$/i.test(extension)
