/** The pictures that a like releases. */
export const likeImgs = [1, 2, 3, 4, 5, 6].map(number => `/static/live/likeBg${number}.png`)
