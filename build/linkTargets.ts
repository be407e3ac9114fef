import {
  createSimpleExpression,
  NodeTypes,
  processExpression,
  type ElementNode,
  type NodeTransform,
} from '@vue/compiler-core'

const routeLiteral = /'(pages\/[\w/-]+)'/
/** `openPage(entry.route, …)`: a plain variable, which is as safe to read while rendering as at the click. */
const routeVariable = /^(?:openPage|replacePage|switchTab|openAddress)\(([a-z][\w.]*)[,)]/

function clickHandlerOf({ props }: ElementNode) {
  for (const prop of props)
    if (prop.type === NodeTypes.DIRECTIVE && prop.name === 'on' && prop.arg?.loc.source === 'click')
      return prop.exp?.loc.source.trim()
  return undefined
}

/** The top-level statement that declares the function which a handler calls. Formatted code starts those at column 0. */
function declarationOf(handler: string, file: string) {
  const name = /^\w+/.exec(handler)?.[0]
  const declares = new RegExp(`^(?:(?:async )?function |const (?:\\{ submit: )?)${name}\\b`)
  return file.split(/\n(?=[a-z<])/).find(statement => declares.test(statement))
}

/**
 * Gives an element whose `@click` opens a page a `data-to` with that page, for `startPrefetching`. It is only a hint: a
 * wrong guess loads a page's code for nothing, a missed one loads it at the click.
 */
export const linkTargets: NodeTransform = (node, context) => {
  if (node.type !== NodeTypes.ELEMENT || node.props.some(prop => /^:?data-to=/.test(prop.loc.source))) return
  const handler = clickHandlerOf(node)
  if (!handler) return
  const route = routeLiteral.exec(handler) ?? routeLiteral.exec(declarationOf(handler, context.root.source) ?? '')
  const target = route?.[0] ?? routeVariable.exec(handler)?.[1]
  if (!target) return
  node.props.push({
    type: NodeTypes.DIRECTIVE,
    name: 'bind',
    arg: createSimpleExpression('data-to', true),
    exp: processExpression(createSimpleExpression(target), context),
    modifiers: [],
    loc: node.loc,
  })
}
