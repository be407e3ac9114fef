import { shallowReactive } from 'vue'

/** The pushers that send this phone's microphone to an audience, and with `isScreen` whatever it shows. */
export const onAir = shallowReactive(new Set<{ isScreen: boolean }>())

/** An audience hears what is said near this phone. */
export const isOnAir = () => onAir.size > 0

/** An audience sees whatever this phone shows. */
export const isScreenShared = () => [...onAir].some(({ isScreen }) => isScreen)
