import { plainText } from '@/common/format/plainText'

const ownTypography = /(?:font-size|line-height):\s*\d*\.?\d+[a-zA-Z]*\s*;|face=(["'])[\w\s]*\1/g

/** Takes the text's own sizes and Latin fonts out, so that the reader's apply. */
export const cleanBody = (html: string | null) => (html ?? '').replace(ownTypography, ' ')

/** A bookmark's name: the first 20 characters that the reader sees. */
export const bookmarkTitle = ({ title, body }: { title: string; body: string }) =>
  [...(plainText(body) || title)].slice(0, 20).join('')
