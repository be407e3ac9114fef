import { request } from '@/config/request'
import { toast } from '@/kit/dialogs'
import type { Mark } from './marks'

/** What a tap on a card leads to, and what its popup says. */
export interface PacketView {
  leadsTo: 'details' | 'redbagPopup' | 'redbagOutPopup'
  mark?: Mark
  sender: { name: string; avatar: string }
  greeting: string
  /** Why it can't be opened. */
  outText: string
}

/** All that differs between the packets of one person and those of a group. */
interface PacketActions {
  details: 'pages/chat/HB-details/HB-details' | 'pages/chat/HB-details/HB-details-group'
  /** Undefined: the host has refused, and the user has been told. It doesn't reject, since a lost claim looks here too. */
  inspect(id: string, isOwn: boolean): Promise<PacketView | undefined>
  /** `isOver` goes into the claim notice. */
  claim(id: string): Promise<{ code: number; msg: string; isOver?: boolean }>
}

const single: PacketActions = {
  details: 'pages/chat/HB-details/HB-details',
  async inspect(id, isOwn) {
    const { code, msg, data } = await request('chat_gift/getInfo', { id }, { isReturn: 1 })
    if (code !== 200) return void toast(msg)
    const { title: name, avatar, intro: greeting } = data.send
    const texts = { sender: { name, avatar }, greeting, outText: data.receive_intro }
    switch (data.redbag.status) {
      case 0:
        return { ...texts, leadsTo: isOwn ? 'details' : 'redbagPopup' }
      case 1:
        return { ...texts, leadsTo: 'details', mark: isOwn ? 'finish' : 'receive' }
      default:
        return { ...texts, leadsTo: isOwn ? 'details' : 'redbagOutPopup', mark: 'timeout' }
    }
  },
  claim: redbag_id => request('chat_gift/getredbag', { redbag_id }, { movesMoney: true }),
}

const group: PacketActions = {
  details: 'pages/chat/HB-details/HB-details-group',
  async inspect(id) {
    const { code, msg, data } = await request('chat_group/redenvelopeShow', { id }, { isReturn: 1 })
    if (code !== 200) return void toast(msg)
    const sender = { name: data.user.nickname, avatar: data.user.avatar }
    const texts = { sender, greeting: data.redenvelope.message, outText: data.show_text }
    const { status } = data.redenvelope
    if (status !== 0 && status !== 1) return { ...texts, leadsTo: 'redbagOutPopup', mark: 'timeout' }
    if (data.is_receive === 1) return { ...texts, leadsTo: 'details', mark: 'receive' }
    return status === 0 ? { ...texts, leadsTo: 'redbagPopup' } : { ...texts, leadsTo: 'redbagOutPopup', mark: 'finish' }
  },
  async claim(id) {
    const { code, msg, data } = await request('chat_group/redenvelopeReceive', { id }, { movesMoney: true })
    return { code, msg, isOver: data?.status === 1 }
  },
}

export const packetActions = { C2C: single, GROUP: group }
