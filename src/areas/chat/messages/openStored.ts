import { previewImages } from '@/kit/device'
import type { Content } from './content'
import { kindOf } from './kinds'
import { toShareDetail } from './shareSources'
import type { VoicePlayer } from './voicePlayer'

/** For a tap on a `StoredContent`. `id` tells its voice from the others of the page. */
export function openStored(content: Content, id: string, player: VoicePlayer) {
  if (content.kind === 'share') return toShareDetail(content.card, 'stored')
  return kindOf(content).open?.(content, {
    showPic: url => previewImages([url]),
    playVoice: url => player.playVoice(id, url),
  })
}
