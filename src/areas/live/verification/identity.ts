import { checkFace } from '@/kit/device'

export const maskIdNumber = (idcard: string) => `${idcard.slice(0, 3)}${'*'.repeat(12)}${idcard.slice(-3)}`

/** The first picture of a living face, in Base64. Undefined if the check failed, was left, or can't run on this phone. */
export async function captureFace() {
  const result = await checkFace({
    liveActionArray: ['Eye', 'HeadLeft', 'HeadLeftOrRight'],
    bgColor: '#56445D',
    textColor: '#C5E99B',
    isSound: false,
    AutoClip: true,
    isBackCamera: false,
  }).catch(() => undefined)
  return result?.FaceStatusEnum === '"OK"' ? Object.values(result.base64ImageMap ?? {})[0] : undefined
}
