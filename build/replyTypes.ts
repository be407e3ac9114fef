import { readdirSync } from 'node:fs'
import type { Type, TypeFlags, TypeReference } from 'typescript'
import type { Plugin } from 'vite'

const id = 'virtual:reply-types'

type Shape = Record<string, FieldType>
/**
 * 0: a number, -1: a number or a text, -2: a boolean, above 0: the index of a shape. A list that can't be null stands in
 * brackets with the type of its items, which is left out if there is nothing to restore in them.
 */
type FieldType = number | [items?: number]

/**
 * Tells the app at run time what the contract declares in the host's replies, as far as `restoreTypes` restores it. The
 * result is a list of shapes, which name their fields; "*" stands for any name. The first shape holds the actions.
 */
async function readContract() {
  const { default: ts } = await import('typescript')
  const { BooleanLike, NumberLike, StringLike } = ts.TypeFlags
  const options = {
    strict: true,
    module: ts.ModuleKind.ESNext,
    moduleResolution: ts.ModuleResolutionKind.Bundler,
    paths: { '@/*': [`${process.cwd()}/src/*`] },
    lib: ['lib.es5.d.ts'],
    types: [],
  }
  const host = ts.createCompilerHost(options)
  // No reply contains a package's type, and reading them takes longer than all the rest.
  const { fileExists } = host
  host.fileExists = file => !/\/node_modules\/(?!typescript\/)/.test(file) && fileExists(file)
  const files = (readdirSync('src', { recursive: true }) as string[]).filter(file => /[\\/]api\.ts$/.test(file))
  const program = ts.createProgram(['src/config/request.ts', ...files.map(file => `src/${file}`)], options, host)
  const checker = program.getTypeChecker()
  const client = checker.getSymbolAtLocation(program.getSourceFile('src/config/request.ts')!)!
  const replies = checker.getExportsOfModule(client).find(({ name }) => name === 'Replies')!

  const shapes: Shape[] = []
  const known = new Map<string, number | undefined>()
  /** The members of a union, each without `null`; of an array, those of its items. */
  const kindsOf = (type: Type): Type[] => {
    const given = checker.getNonNullableType(type)
    if (given.isUnion()) return given.types.flatMap(kindsOf)
    return checker.isArrayType(given) ? checker.getTypeArguments(given as TypeReference).flatMap(kindsOf) : [given]
  }

  /** Of a value that may have any of these types. Undefined: there is nothing to restore in it. */
  function shapeOf(types: Type[]): number | undefined {
    const kinds = [...new Set(types.flatMap(kindsOf))]
    const are = (wanted: TypeFlags) => kinds.every(({ flags }) => flags & wanted)
    if (are(NumberLike)) return 0
    if (are(BooleanLike)) return -2
    if (are(StringLike | NumberLike)) return are(StringLike) ? undefined : -1
    const key = kinds.map(kind => Reflect.get(kind, 'id')).join()
    if (known.has(key)) return known.get(key)

    const shape: Shape = {}
    const index = shapes.push(shape) - 1
    known.set(key, index)
    const fields = new Map<string, Type[]>()
    const add = (name: string, type: Type) => fields.set(name, [...(fields.get(name) ?? []), type])
    for (const kind of kinds.filter(({ flags }) => flags & (ts.TypeFlags.Object | ts.TypeFlags.Intersection))) {
      for (const field of checker.getPropertiesOfType(kind)) add(field.name, checker.getTypeOfSymbol(field))
      const others = checker.getIndexTypeOfType(kind, ts.IndexKind.String)
      if (others) add('*', others)
    }
    for (const [name, declared] of fields) {
      const inner = shapeOf(declared)
      if (declared.every(type => checker.isArrayType(type))) shape[name] = inner === undefined ? [] : [inner]
      else if (inner !== undefined) shape[name] = inner
    }
    if (Object.keys(shape).length) return index
    // Nothing below it has left a shape either, so it is the last one.
    shapes.pop()
    known.set(key, undefined)
    return undefined
  }
  shapeOf([checker.getDeclaredTypeOfSymbol(replies)])
  return shapes
}

/** Runs once: a changed contract counts from the next start. */
export const replyTypes = (): Plugin => ({
  name: 'reply-types',
  resolveId: { filter: { id: new RegExp(`^${id}$`) }, handler: () => `\0${id}` },
  load: {
    filter: { id: new RegExp(`${id}$`) },
    handler: async () => `export default ${JSON.stringify(await readContract())}`,
  },
})
