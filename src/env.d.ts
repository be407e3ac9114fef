interface ImportMetaEnv {
  readonly [name: `VITE_${string}`]: string | undefined
}

/** See `build/vantStyles.ts`. */
declare module 'virtual:vant-styles'

/** See `build/replyTypes.ts`. */
declare module 'virtual:reply-types' {
  const shapes: Record<string, number | [items?: number]>[]
  export default shapes
}
