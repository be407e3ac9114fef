interface ImportMetaEnv {
  readonly [name: `VITE_${string}`]: string | undefined
}

/** See `build/vantStyles.ts`. */
declare module 'virtual:vant-styles'

/** See `build/replyTypes.ts`. */
declare module 'virtual:reply-types' {
  /** The fields by name; "*" stands for any name. */
  export interface Shape {
    [field: string]: FieldType
  }
  /**
   * 0: a number, -1: a number or a text, -2: a boolean, above 0: the index of a shape. A list that can't be null stands
   * in brackets with the type of its items, which is left out if there is nothing to restore in them.
   */
  export type FieldType = number | Shape | FieldType[]
  /** The first shape holds the actions, the others are named more than once. */
  const shapes: Shape[]
  export default shapes
}
