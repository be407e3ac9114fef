import type { Id } from '@/config/request'
import type { SpecName } from '../api'
import type { GeneratedSpecs } from '../editor/api'

export interface Spec {
  /** Missing for a custom spec. */
  id?: Id
  attr_name: string
  /** It takes part in the combinations. */
  isActive: boolean
  specsVals: { spec_value: string }[]
}

export const newSpec = (name: Pick<Spec, 'id' | 'attr_name'>): Spec => ({
  ...name,
  isActive: false,
  specsVals: [{ spec_value: '' }],
})

/** These characters are the separators in `spec_str`. */
export const hasSeparator = (text: string) => /[,;:]/.test(text)

const valuesOf = ({ specsVals }: Spec) => specsVals.map(({ spec_value }) => spec_value)

export function checkValues(active: Spec[]) {
  const values = active.flatMap(valuesOf)
  if (values.includes('')) return '请填写完整规格值'
  return values.some(hasSeparator) ? '请勿输入特殊字符' : undefined
}

export const toSpecString = (active: Spec[]) =>
  active.map(spec => `${spec.attr_name}:${valuesOf(spec).join(',')};`).join('')

/**
 * The shop's specs, active where a goods uses them. Groups of its string that match none come back as custom specs; the
 * string may name a listed one differently, so their entries tell too.
 */
export function restoreSpecs(listed: SpecName[], used: Pick<GeneratedSpecs, 'spec_str' | 'spec_arr'>): Spec[] {
  const specs = listed.map(name => {
    const entry = used.spec_arr.find(({ spec_id }) => String(spec_id) === String(name.id))
    return entry ? { ...name, isActive: true, specsVals: entry.spec_values } : newSpec(name)
  })
  const custom = [...used.spec_str.matchAll(/([^:;]+):([^;]*)/g)]
    .filter(([, name], at) => {
      const id = String(used.spec_arr[at]?.spec_id)
      return !specs.some(spec => spec.isActive && (spec.attr_name === name || String(spec.id) === id))
    })
    .map(([, name, values]) => ({
      attr_name: name!,
      isActive: true,
      specsVals: values!.split(',').map(spec_value => ({ spec_value })),
    }))
  return [...specs, ...custom]
}
