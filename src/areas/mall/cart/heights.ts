import type { CartShop } from './api'

/* Estimates in px for the lines that are not on the screen. */

export const lineHeight = 108
export const shopHeight = ({ child }: CartShop) => 60 + child.length * lineHeight
