import type { Place } from '@/kit/device'
import { openOverlay } from '@/kit/overlay'
import PlacePicker from './PlacePicker.vue'

/** The app's own way to choose a place, for phones whose shell has none. Pages call `choosePlace`. */
export const pickPlace = (near?: Place) => openOverlay<Place>(PlacePicker, { near })
