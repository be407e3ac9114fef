import { useTimeoutFn } from '@vueuse/core'
import { reactive, ref } from 'vue'
import { useOpening, useSubmit } from '@/common/data/submit'
import { accepted, request, type Id } from '@/config/request'
import { usePage } from '@/kit/pages'
import type { Room } from '../room/room'

interface ShownPacket {
  id: Id
  /** The text on the opened face; undefined while the packet is closed. */
  redShowTip?: string
  hasDetail: boolean
}

export type RoomPackets = ReturnType<typeof useRoomPackets>

/** The anchor's red packets as a viewer meets them: the popup, the floating icon, and grabbing a share. */
export function useRoomPackets(room: Room) {
  const page = usePage()
  const shown = ref<ShownPacket>()
  const isOpen = ref(false)
  const selfClose = useTimeoutFn(close, 20_000, { immediate: false })

  function open(packet: ShownPacket) {
    selfClose.stop()
    shown.value = packet
    isOpen.value = true
  }
  function close() {
    selfClose.stop()
    isOpen.value = false
  }
  const openDetail = (id: Id, type?: 0) => page.open('pages/Live/redbagDetail', { id, type })

  const showIcon = (id: Id | undefined) => (room.redBagId = id ?? room.redBagId)
  void room.getLastRedbag(false).then(showIcon)

  /** Anybody can send the announcing line, so each packet opens by itself only once. */
  const announced = new Set<string>()
  room.onPacket((id, isPk) => {
    if (!isPk) showIcon(id)
    if (!id || announced.has(String(id))) return
    announced.add(String(id))
    if (!room.toggleShow) return
    open({ id, hasDetail: true })
    selfClose.start()
  })

  /** A tap on the floating icon. */
  const { submit: reciveRedBag } = useOpening(async () => {
    const id = room.redBagId
    const data = await accepted(request('live/getRedbagInfo', { redbag_id: id }, { isReturn: 1 }))
    const hasClaimed = !!Object.keys(data.current_receive ?? {}).length
    if (hasClaimed || data.status === 1) return openDetail(id, 0)
    open(data.status === 2 ? { id, redShowTip: '该红包已超过24小时', hasDetail: false } : { id, hasDetail: true })
  })

  const { submit: kaiRedbag, busy } = useSubmit(async () => {
    const packet = shown.value
    if (!packet) return
    selfClose.stop()
    const data = await accepted(request('live/receiveRedbag', { redbag_id: packet.id }))
    if (data.action_status !== 1) return void (packet.redShowTip = data.content ?? '')
    if (shown.value === packet) close()
    await openDetail(packet.id)
  })

  return reactive({ shown, isOpen, busy, close, openDetail, reciveRedBag, kaiRedbag })
}
