import { type Container, parse } from 'postcss'
import type { Plugin } from 'vite'

const classesOf = (selector: string) =>
  [...selector.replaceAll(/:not\([^)]*\)/g, '').matchAll(/\.((?:\\.|[\w-])+)/g)].map(([, name]) =>
    name!.replaceAll(/\\(.)/g, '$1'),
  )

/** The rules of a sheet that the code may use. When in doubt, a rule stays. */
function rulesUsedBy(code: string, css: string) {
  /** "h-14" is no part of "min-h-14". */
  const hasWord = (word: string) =>
    code.includes(word) && new RegExp(`(?<![\\w-])${word.replaceAll(/\W/g, '\\$&')}(?![\\w-])`).test(code)
  const isUsed = (name: string) => {
    // Vant builds `van-swipe__track` from "swipe"; Vue builds `fade-enter-active` from "fade".
    const stem = name.replace(/(__|--).*|-(enter|leave)-.*|-move$/, '')
    if (!stem.startsWith('van-')) return hasWord(stem)
    const control = stem.replace(/^van-icon-.*/, 'van-icon').slice('van-'.length)
    return /^(popup|fade|slide|hairline)/.test(control) || code.includes(stem) || code.includes(`\`${control}\``)
  }
  const prune = (container: Container) =>
    container.each(node => {
      if (node.type === 'rule' && !node.selectors.some(selector => classesOf(selector).every(isUsed))) node.remove()
      else if (node.type === 'atrule' && /^(media|supports)$/.test(node.name)) prune(node)
    })
  const sheet = parse(css)
  prune(sheet)
  // Each of Vant's controls sets its variables on the root.
  const users = `${sheet}${code}`
  sheet.each(node => {
    if (node.type !== 'rule' || node.selector !== ':root,:host') return
    if (!node.some(child => child.type === 'decl' && users.includes(`var(${child.prop}`))) node.remove()
  })
  return sheet.toString()
}

/**
 * The app's style sheet grows with every page, so the first screen waits only for the rules that its own scripts use.
 * The link to those names the whole sheet, which `kit/styles` loads with the first code that needs it.
 */
export const firstSheet = (): Plugin => ({
  name: 'first-sheet',
  apply: 'build',
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      const page = bundle['index.html']
      if (page?.type !== 'asset') return
      const html = String(page.source)
      const files = Object.values(bundle).filter(({ fileName }) => html.includes(fileName))
      const code = files.map(file => (file.type === 'chunk' ? file.code : '')).join('\n')
      const whole = files.find(({ fileName }) => fileName.endsWith('.css'))
      if (whole?.type !== 'asset') return this.error('index.html has no style sheet')
      const first = this.emitFile({ type: 'asset', name: 'first.css', source: rulesUsedBy(code, String(whole.source)) })
      page.source = html.replace(
        `href="/${whole.fileName}"`,
        `href="/${this.getFileName(first)}" data-whole-sheet="/${whole.fileName}"`,
      )
    },
  },
})
