/** An amount or a count. The host sends a number or a text, and the pages show it as it comes. */
export type Figure = string | number
