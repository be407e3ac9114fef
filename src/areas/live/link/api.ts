import type { Id, PageOf } from '@/config/request'
import type { PlayAddresses, RoomUser } from '../api'

declare module '@/config/request' {
  interface Api {
    'live_lianmai/inviteLM': { send: { partner_user_id: Id } }
    /** `type` says who asked: 0 another anchor, 1 the room's anchor, 2 a viewer. */
    'live_lianmai/agreeLM': { send: { partner_user_id: Id; type: 0 | 1 | 2 }; reply: LinkRecord }
    'live_lianmai/endLM': { send: { lianmai_id: Id } }
    'live_lianmai/anchorIndex': { send: { page: number; keyword: string }; reply: PageOf<AnchorRow> }
  }
}

export interface LinkRecord {
  id: Id
  attach: {
    /** The stream of who agreed. */
    invite_play_url: PlayAddresses
    /** The stream of who asked: for the partner, and for the audience. */
    receive_play_url: PlayAddresses
    invite_cdn_play_url: PlayAddresses
    /** Where a viewer pushes who asked, and one who agreed. */
    invite_push_url: string
    receive_push_url: string
  }
}

export interface AnchorRow {
  user_id: Id
  user: RoomUser
  fans_count: number
  /** 0: not live, 1: live, 2: in a link-mic. */
  live_status: 0 | 1 | 2
}
