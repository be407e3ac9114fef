// The project's own oxlint rules (.oxlintrc.json).
import { basename, dirname, resolve } from 'node:path'

const areaOf = path => /(?:\/src|^@)\/areas\/([^/]+)\//.exec(path.replaceAll('\\', '/'))?.[1]

/** An area may call another's functions, but a component that two areas need belongs in `src/components`. */
const ownComponents = {
  create(context) {
    const check = ({ source, importKind }) => {
      const path = source.value
      if (typeof path !== 'string' || !path.endsWith('.vue') || importKind === 'type') return
      const from = areaOf(context.filename)
      const to = areaOf(path.startsWith('.') ? resolve(dirname(context.filename), path) : path)
      if (from && to && from !== to)
        context.report({ node: source, message: `This component belongs to "${to}": move it to src/components` })
    }
    return { ImportDeclaration: check, ImportExpression: check }
  },
}

/** Contracts are found by their file name. */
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
  rules: { 'own-components': ownComponents, 'contract-in-api': contractInApi },
}
