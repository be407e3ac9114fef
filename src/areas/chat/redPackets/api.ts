import type { Id } from '@/config/request'

/** 1: the energy balance; 3: the energy income. */
export type MoneyType = 1 | 3
/** 1: the user sent the packet; 2: somebody else did. */
export type PacketSide = 1 | 2

/** A packet for one person. */
export interface SinglePacket {
  /** `status` 0: not claimed, 1: claimed, 2: expired. */
  redbag: { money: string; status: number; status_text: string; money_type: number }
  send: { avatar: string; title: string; intro: string }
  receive: { avatar: string; title: string; value: string; time: string }[]
  receive_intro: string
}

interface PacketUser {
  nickname: string
  avatar: string
}
export interface GroupPacket {
  /** `status` 0: open, 1: all claimed, any other: expired. */
  redenvelope: { status: number; message: string }
  is_receive: number
  user: PacketUser
  /** Why it can't be opened any more. */
  show_text: string
  receive_text: string
}
export interface GroupClaim {
  user: PacketUser
  receive_amount: string
  receive_at: string
  /** 1: the largest share. */
  is_top: number
}

declare module '@/config/request' {
  interface Api {
    'chat_gift/sendredbag': {
      send: { to_user_id: string; money: string; money_type: MoneyType; pay_password: string; intro: string }
      reply: { redbag_id: Id }
    }
    'chat_gift/getInfo': { send: { id: Id }; reply: SinglePacket }
    'chat_gift/getredbag': { send: { redbag_id: Id } }
    'chat_group/redenvelopeSend': {
      send: {
        gid: string
        total_amount: string
        total_count: string
        pay_password: string
        message: string
        money_type: MoneyType
      }
      reply: { id: Id }
    }
    'chat_group/redenvelopeShow': { send: { id: Id }; reply: GroupPacket }
    /** `status` 1: this claim took the last share. */
    'chat_group/redenvelopeReceive': { send: { id: Id }; reply: { status: number } }
    'chat_group/redenvelopeLog': { send: { id: Id }; reply: { data: GroupClaim[] } }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    /** `chatUsername` is the peer's account or the group's id; `c` is the group's member count. */
    'pages/chat/redbag/redbag': {
      query: { chatUsername: string; type: 'single' | 'singleSearch' | 'group' | 'groupSearch'; c?: number }
    }
    'pages/chat/HB-details/HB-details': { query: { redId: Id; msgTypes: PacketSide } }
    'pages/chat/HB-details/HB-details-group': { query: { redId: Id; msgTypes: PacketSide } }
  }
}
