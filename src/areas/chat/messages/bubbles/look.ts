import type { InjectionKey } from 'vue'
import { imgUrl } from '@/common/pictures/address'
import type { Message } from '@/common/im'
import { fontPercent } from '@/kit/fontSize'
import type { Content, Kind } from '../content'
import type { VoicePlayer } from '../voicePlayer'

export interface BubbleProps<K extends Kind> {
  content: Content<K>
  message: Message
}

/** The page's player, so that a bubble can show that it plays. */
export const voicePlayerKey: InjectionKey<VoicePlayer> = Symbol('voicePlayer')

export const mapPicture = imgUrl('zozive_daz/static/chat/map.jpg')

/** Cards narrow as the page zooms, so that they keep about their size on the screen while their text grows. */
export const cardWidth = (rpx = 500) => ({ width: `calc(${((200 - fontPercent.value) * rpx) / 100} * var(--rpx))` })
