/** "2024-05-01~2024-05-03": the dates without their times. */
export const openTime = ({ start_at, end_at }: { start_at?: string | null; end_at?: string | null }) =>
  [start_at, end_at].map(time => time?.slice(0, 10) ?? '').join('~')

/** The host separates a subtitle's lines by two characters, a backslash and an "n". */
export const linesOf = (subtitle: string | null) => (subtitle ?? '').split(String.raw`\n`)
