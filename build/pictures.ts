import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { icons as lines } from '@iconify-json/ri'
import { Resvg } from '@resvg/resvg-js'
import type { Plugin } from 'vite'

/*
 * Generates the pictures that the app references under /static. A real file in public/static takes precedence.
 * Otherwise an area's `pictures.json` names an icon and its colour ("store-2-line dim") or an emoji
 * ("emoji:honey-pot"). Anything more complex is an SVG of the same name in build/art ("x.jpg.svg" for a ".jpg").
 * Both may use the theme's colours, the SVG as `var(--accent)`.
 */
const sets = {
  ri: lines,
  get emoji(): typeof lines {
    return createRequire(import.meta.url)('@iconify-json/fluent-emoji/icons.json')
  },
}

const filesIn = (folder: string, ending: string) =>
  (readdirSync(folder, { recursive: true }) as string[])
    .filter(file => file.endsWith(ending))
    .map(file => ({ name: file.replaceAll('\\', '/'), text: () => readFileSync(`${folder}/${file}`, 'utf8') }))

/** Maps each picture's name to the function that renders it. */
function drawings() {
  const found = new Map<string, () => Uint8Array>()
  for (const { text } of filesIn('src/areas', 'pictures.json'))
    for (const [name, what] of Object.entries<string>(JSON.parse(text()))) found.set(name, () => drawIcon(what))
  for (const { name, text } of filesIn('build/art', '.svg'))
    found.set(
      name.replace(/(\.jpg)?\.svg$/, (_, jpg = '.png') => jpg),
      () => new Resvg(withTheme(text())).render().asPng(),
    )
  for (const name of found.keys()) if (existsSync(`public/static/${name}`)) found.delete(name)
  return found
}

/**
 * The theme's colours by name. They are read as text: an import would make the dev server restart at each changed colour,
 * and its sandbox would forget everything.
 */
const theme = (): Record<string, string> =>
  Object.fromEntries(
    [...readFileSync('src/kit/colors.ts', 'utf8').matchAll(/^ {2}(\w+): '(#\w+)'/gm)].map(([, ...pair]) => pair),
  )
const withTheme = (svg: string) =>
  svg.replace(/var\(--(\w+)\)/g, (_, name: string) => {
    const colour = theme()[name]
    if (!colour) throw new Error(`The theme has no colour "${name}"`)
    return colour
  })

function drawIcon(what: string) {
  const [name = '', colour = 'ink'] = what.split(' ')
  const [set, icon] = name.includes(':') ? (name.split(':') as [keyof typeof sets, string]) : (['ri', name] as const)
  const found = sets[set]?.icons[icon]
  if (!found) throw new Error(`There is no icon "${name}"`)
  const side = found.height ?? sets[set].height ?? 24
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${side} ${side}" color="${theme()[colour] ?? colour}">${found.body}</svg>`
  return new Resvg(svg, { fitTo: { mode: 'width', value: 144 } }).render().asPng()
}

/** Pictures that the source references but nothing provides. They fail the build. */
const missingPictures = (drawn: Map<string, unknown>) =>
  [...filesIn('src', '.vue'), ...filesIn('src', '.ts')].flatMap(({ name: file, text }) =>
    [...text().matchAll(/["'`(]\/static\/([\w./-]+\.(?:png|jpg|gif|mp3))/g)]
      .filter(([, name]) => !drawn.has(name!) && !existsSync(`public/static/${name}`))
      .map(([, name]) => `${name} in ${file}`),
  )

export const pictures = (): Plugin => ({
  name: 'pictures',
  configureServer({ middlewares }) {
    middlewares.use('/static', (req, res, next) => {
      const draw = drawings().get(req.url!.slice(1).split('?')[0]!)
      if (!draw) return next()
      res.setHeader('content-type', 'image/png').end(draw())
    })
  },
  generateBundle() {
    const drawn = drawings()
    const missing = missingPictures(drawn)
    if (missing.length) this.error(`Nothing draws these pictures:\n${missing.join('\n')}`)
    for (const [name, draw] of drawn) this.emitFile({ type: 'asset', fileName: `static/${name}`, source: draw() })
  },
})
