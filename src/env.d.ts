interface ImportMetaEnv {
  readonly [name: `VITE_${string}`]: string | undefined
}

/** See `build/vantStyles.ts`. */
declare module 'virtual:vant-styles'
