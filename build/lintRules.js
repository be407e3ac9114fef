// The project's own oxlint rules (.oxlintrc.json).
import { basename, dirname, relative, resolve } from 'node:path'

/** The folders of `src` from the ground up. A file imports only from its own row and from those above that. */
const layers = [['routes'], ['kit'], ['config'], ['common', 'components'], ['areas'], ['pages']]
const folderOf = path => path.split(/[/.]/)[1]
const layerOf = path => layers.findIndex(folders => folders.includes(folderOf(path)))
const areaOf = path => /^src\/areas\/([^/]+)\//.exec(path)?.[1]

/** The modules of the app that the sandbox runs. From all others it takes only types. */
const sharedWithSandbox = ['src/routes', 'src/kit/live/flv', 'src/areas/chat/messages/stored']

/** Says why the file `from` may not import `to`. Both are paths from the project's root. */
function importFault(from, to, isType) {
  if (from.startsWith('sandbox/') && to.startsWith('src/') && !isType && !sharedWithSandbox.includes(to))
    return 'The sandbox stands for the host: it takes only types from the app'
  if (from.startsWith('sandbox/') && to.startsWith('@iconify-json/') && from !== 'sandbox/services/cdn/shapes.ts')
    return 'Slow to load: use emojiShape or iconShape of services/cdn/shapes'
  if (!from.startsWith('src/')) return undefined
  if (/^(sandbox|tests)\b/.test(to)) return 'The app knows nothing of the sandbox and the tests'
  const layer = layerOf(from)
  if (layer >= 0 && layerOf(to) > layer) return `"${folderOf(from)}" may not import from "${folderOf(to)}"`
  if (to.endsWith('.vue') && !isType && areaOf(from) && areaOf(to) && areaOf(from) !== areaOf(to))
    return `This component belongs to "${areaOf(to)}": what two areas need goes to src/components`
  return undefined
}

const imports = {
  create(context) {
    const pathOf = file => relative(`${import.meta.dirname}/..`, file).replaceAll('\\', '/')
    const check = ({ source, importKind, exportKind }) => {
      const name = source?.value
      if (typeof name !== 'string') return
      const to = name.startsWith('.') ? pathOf(resolve(dirname(context.filename), name)) : name.replace(/^@\//, 'src/')
      const message = importFault(pathOf(context.filename), to, (importKind ?? exportKind) === 'type')
      if (message) context.report({ node: source, message })
    }
    return {
      ImportDeclaration: check,
      ImportExpression: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check,
    }
  },
}

/** `build/replyTypes.ts` finds the contracts by their file name. */
const contractInApi = {
  create: context => ({
    'TSModuleDeclaration TSInterfaceDeclaration'({ id }) {
      if (['Api', 'BusinessApi', 'PageInputs'].includes(id.name) && basename(context.filename) !== 'api.ts')
        context.report({ node: id, message: `Augment ${id.name} in an api.ts` })
    },
  }),
}

export default {
  meta: { name: 'project' },
  rules: { imports, 'contract-in-api': contractInApi },
}
