import { readdirSync } from 'node:fs'
import type { Type, TypeFlags, TypeReference } from 'typescript'
import type { Plugin } from 'vite'
import type { Shape } from 'virtual:reply-types'

const id = 'virtual:reply-types'

type FlatShape = Record<string, number | number[]>

/** Puts each shape that is named only once in its place, which makes the table a quarter smaller. */
function nest(shapes: FlatShape[]): Shape[] {
  const named = shapes.flatMap(shape => Object.values(shape).flat())
  const isShared = (index: number) => index === 0 || named.indexOf(index) !== named.lastIndexOf(index)
  const shared = [...shapes.keys()].filter(isShared)
  const place = (type: number) => (type <= 0 ? type : isShared(type) ? shared.indexOf(type) : shapeAt(type))
  const shapeAt = (index: number): Shape =>
    Object.fromEntries(
      Object.entries(shapes[index]!).map(([field, type]) => [
        field,
        Array.isArray(type) ? type.map(place) : place(type),
      ]),
    )
  return shared.map(shapeAt)
}

/** Tells the app at run time what the contract declares in the host's replies, as far as `restoreTypes` restores it. */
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

  const shapes: FlatShape[] = []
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

    const shape: FlatShape = {}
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
  return nest(shapes)
}

/** Runs once: a changed contract counts from the next start. */
export const replyTypes = (): Plugin => ({
  name: 'reply-types',
  resolveId: { filter: { id: new RegExp(`^${id}$`) }, handler: () => `\0${id}` },
  load: {
    filter: { id: new RegExp(`${id}$`) },
    // Browsers read JSON faster than the same object in a script.
    handler: async () => `export default JSON.parse(${JSON.stringify(JSON.stringify(await readContract()))})`,
  },
})
