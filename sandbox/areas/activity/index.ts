import type { Handlers } from '../../core/handlers'
import { catalogueActions } from './catalogue'
import { checkInActions } from './checkIn/actions'
import { galleryActions } from './gallery/actions'
import { hubActions } from './hub/actions'
import { recordActions } from './records/actions'
import { seatActions } from './seats/actions'
import { signUpActions } from './signUp/actions'
import { ticketActions } from './tickets/actions'

export const activity = {
  ...catalogueActions,
  ...checkInActions,
  ...galleryActions,
  ...hubActions,
  ...recordActions,
  ...seatActions,
  ...signUpActions,
  ...ticketActions,
} satisfies Partial<Handlers>
