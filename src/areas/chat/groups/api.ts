export interface Author {
  nickname: string
  avatar: string
}
export interface Announcement {
  user: Author
  /** The first element holds the text. */
  content: { content: string }[]
  created_at: string
}

/** The host's record of a group. The chat service keeps its own, and the two can disagree. */
export interface GroupRecord {
  name: string
  avatar: string
  members_count: number
  /** The text of the group's QR code. */
  qrcode: string
  /** 1: joining needs approval. */
  apply_status: number
  /** Applications to join that wait for an answer. */
  apply_count: number
  /** 1: the user is the owner or an admin. */
  is_admin: number
  is_join: number
  group_affiche?: Partial<Announcement> | null
  /** The user's private name for the group. */
  group_remark: string
}

export interface ApplicationRow {
  id: number
  title: string
}
export interface Application {
  /** The people who would join. */
  invitee_list: Author[]
  /** 1: the applicant scanned the group's code; otherwise `user` invited them. */
  type: number
  user: Pick<Author, 'nickname'> | null
  message: string
}

declare module '@/config/request' {
  interface Api {
    'chat_group/show': { send: { gid: string }; reply: GroupRecord }
    'chat_group/update': { send: { gid: string; apply_status: 0 | 1 } }
    /** `user_ids`: chat accounts joined by ",". */
    'chat_group/userAdd': { send: { gid: string; user_ids: string; message: string } }
    /** JSON body, as for `adminDelete`. */
    'chat_group/adminAdd': { send: { gid: string; user_ids: string[] } }
    'chat_group/adminDelete': { send: { gid: string; user_ids: string[] } }
    'chat_group/userExtUpdate': { send: { gid: string; group_remark: string } }
    'chat_group/userQrcodeAdd': { send: { gid: string; message: string; share_id: string } }
    'chat_group/applyIndex': { send: { page: number; gid: string }; reply: PageOf<ApplicationRow> }
    'chat_group/applyShow': { send: { id: string }; reply: Application }
    /** `ids` are joined by ",". `type` 1 agrees, 0 refuses. */
    'chat_group/applyOperate': { send: { ids: string; type: 0 | 1 } }

    /* The older pages name people by user id, not by chat account. */
    'chat_group/modifyHolder': { send: { union_chat_id: string; promote_user_id: string } }
    'chat_group/invite': { send: { holder_id: string; union_id: string; invite_user_id: string } }
    'chat_group/quitUnion': { send: { union_id: string; quit_user_id: string } }
  }
}

type ById = { query: { id: string } }
type ByGroupId = { query: { groupId: string } }

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/chat/groupChat/groupInfo': ByGroupId & { data: { memberCount: number } }
    /** `role` is the user's, and serves until the group's profile has come. */
    'pages/chat/groupChat/member': { query: { id: string; role?: string } }
    'pages/chat/groupChat/addMember': ById
    'pages/chat/groupChat/delMember': ById
    'pages/chat/groupChat/manager': ById
    'pages/chat/groupChat/addAdmin': ById
    'pages/chat/groupChat/delAdmin': ById
    'pages/chat/groupChat/groupEdit': ById
    'pages/chat/groupChat/nickname': ById
    'pages/chat/groupChat/groupMark': ById
    'pages/chat/groupChat/notice': ById
    'pages/chat/groupChat/code': ById
    /** `sid` is the scanned code's share id. */
    'pages/chat/groupChat/joinGroup': { query: { id?: string; sid?: string } }
    'pages/chat/groupChat/joinVerify': ById
    /** `id` is the application's. */
    'pages/chat/groupChat/joinVerifyDetail': { query: { id: number } }
    'pages/chat/groupChat/groupManagement': ByGroupId
    'pages/chat/groupChat/groupAssignment': ByGroupId
    'pages/chat/groupChat/groupUser': ByGroupId
    'pages/chat/groupChat/inviteUser': ByGroupId
    'pages/chat/groupChat/userInfo': { query: { username: string; groupId: string } }
  }
}
