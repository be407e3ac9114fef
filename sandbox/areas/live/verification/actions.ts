/*
 * Moves a user's room through verification, and stores an appeal against a ban.
 */
import type { Handlers } from '../../../core/handlers'
import { refuse } from '../../../core/refuse'
import { roomOf } from '../rooms'

export const verificationActions = {
  'live_new/auth': ({ step, id_card_name = '', id_card_number = '', id_card_image }, { user }) => {
    const room = roomOf(user)
    // Any step other than '2' is taken as the face check, which needs the identity from step 2.
    if (step === '2') {
      if (!id_card_name.trim()) refuse('请填写真实姓名')
      if (!/^\d{17}[\dX]$/i.test(id_card_number)) refuse('身份证号码有误')
      room.hasIdentity = true
    } else {
      if (!room.hasIdentity) refuse('请先填写姓名和身份证号码')
      if (!id_card_image) refuse('人脸验证未通过')
      room.isVerified = true
    }
    return null
  },
  'live/applyNormal': ({ content }, { user }) => {
    const room = roomOf(user)
    if (room.mayStart) refuse('您的直播权限正常，无需申请')
    // Only undefined means no appeal, so even an empty text blocks a second one.
    if (room.appeal !== undefined) refuse('申请已提交，请等待审核')
    room.appeal = content
    return null
  },
} satisfies Partial<Handlers>
