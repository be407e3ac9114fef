interface ImportMetaEnv {
  readonly [name: `VITE_${string}`]: string | undefined
}

/** See `build/vantStyles.ts`. */
declare module 'virtual:vant-styles'

/** See `build/replyNumbers.ts`. */
declare module 'virtual:reply-numbers' {
  const shapes: Record<string, number>[]
  export default shapes
}
