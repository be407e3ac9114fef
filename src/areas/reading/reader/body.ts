const ownTypography = /(?:font-size|line-height):\s*\d*\.?\d+[a-zA-Z]*\s*;|face=(["'])[\w\s]*\1/g

/** Takes the text's own sizes and Latin fonts out, so that the reader's apply. */
export const cleanBody = (html: string | null) => (html ?? '').replace(ownTypography, ' ')

/** A bookmark's name: the first 20 characters that the reader sees. */
export function bookmarkTitle({ title, body }: { title: string; body: string }) {
  // A template's content is inert: it runs no script and loads no picture.
  const template = Object.assign(document.createElement('template'), { innerHTML: body })
  for (const unseen of template.content.querySelectorAll('script, style, title')) unseen.remove()
  const text = template.content.textContent.replace(/\s+/g, ' ').trim()
  return [...(text || title)].slice(0, 20).join('')
}
