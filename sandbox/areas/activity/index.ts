import type { Handlers } from '../../core/handlers'
import { catalogueActions } from './catalogue'
import { checkInActions } from './checkIn/actions'
import { hubActions } from './hub/actions'
import { seatActions } from './seats/actions'
import { signUpActions } from './signUp/actions'

export const activity = {
  ...catalogueActions,
  ...checkInActions,
  ...hubActions,
  ...seatActions,
  ...signUpActions,
} satisfies Partial<Handlers>
