import { imgUrl } from '@/common/pictures/address'
import { useShareCode, type ShareCodeRequest } from '@/common/share/code'
import { session } from '@/config/session'
import { quietly } from '@/kit/quiet'

interface Invitation {
  code: ShareCodeRequest
  title: string
  /** A path on the file CDN. */
  picture: string
  /** Where a guest's card leads. Left out: a guest logs in first. */
  guestPath?: string
}

/** A card that goes straight to a WeChat chat, and never without its sender's share code. */
export function useInvitation({ code, title, picture, guestPath }: Invitation) {
  const shareCode = useShareCode(code)
  return {
    /** Asks for the code ahead of the tap. A guest has none. A refusal is told only with `showsReason`. */
    prepare: (how?: { showsReason: boolean }) => void (session.user && quietly(() => shareCode.read(how))),
    invite: () => shareCode.sendCard({ title, image: imgUrl(picture), guestPath }),
  }
}
