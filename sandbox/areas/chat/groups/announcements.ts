/*
 * Keeps group announcements and gives back the current one. A new announcement is added as a
 * further row instead of replacing the former, and the last row of a group counts as current.
 * `visitGroup` stands before the add, so a refused caller leaves no row.
 */
import type { Announcement } from '@/areas/chat/groups/api'
import type { Context } from '../../../core/handlers'
import { table } from '../../../core/tables'
import { dateTime } from '../../../core/time'
import { pushGroupChanged } from '../../../services/chat/groups'
import { authorOf, visitGroup } from './records'

export const announcements = table<{ id: number; gid: string; by: string; text: string; at: number }>('announcements')

/**
 * Just the first content item is kept; an empty list stores an empty text.
 */
export function announce(gid: string, [first]: { content: string }[], context: Context) {
  const { chat, account } = visitGroup(gid, context, 'manager')
  const { id } = announcements.add({ gid, by: account, text: String(first?.content ?? ''), at: Date.now() })
  pushGroupChanged(chat)
  return { chat_msg_id: id }
}

/**
 * Searches from the end, so rows must stay in the order they were added. A group without any gives
 * null.
 */
export function currentAnnouncement(gid: string): Announcement | null {
  const latest = announcements.all.findLast(announcement => announcement.gid === gid)
  return latest
    ? { user: authorOf(latest.by), content: [{ content: latest.text }], created_at: dateTime(latest.at) }
    : null
}
