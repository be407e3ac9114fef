/** The pushers that send this phone's microphone to an audience. */
export const onAir = new Set<object>()
