const snapshot = 'x-oss-process=video/snapshot,t_0,f_jpg,w_0,h_0,m_fast'

/** The URL of the picture that the CDN makes of a video's first frame. */
export const firstFrame = (url: string) => `${url}${url.includes('?') ? '&' : '?'}${snapshot}`
