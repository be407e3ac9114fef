/** The pushers that send this phone's microphone to an audience, and with `isScreen` whatever it shows. */
export const onAir = new Set<{ isScreen: boolean }>()
