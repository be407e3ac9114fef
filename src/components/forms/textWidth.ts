/** About how many em a text is wide. A Chinese character counts as a little over one, as zoom rounds its width up. */
export const widthInEm = (text: string) => [...text].reduce((sum, sign) => sum + (sign > '\u00ff' ? 1.03 : 0.58), 0)
