/** The words of a piece of HTML, in one line. */
export function plainText(html: string) {
  // A template's content is inert: it runs no script and loads no picture.
  const template = Object.assign(document.createElement('template'), { innerHTML: html })
  for (const unseen of template.content.querySelectorAll('script, style, title')) unseen.remove()
  return template.content.textContent.replace(/\s+/g, ' ').trim()
}
