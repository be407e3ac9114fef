import { table } from '../../../core/tables'
import { goods } from '../../mall/goods'

export interface SpecName {
  id: number
  name: string
  /** False: a merchant's custom one, which no list offers. */
  isListed: boolean
}

export const specNames = table<SpecName>('spec names', () =>
  ['规格', '颜色', '尺码', '包装', '净含量', '口味', '烘焙', '研磨'].map((name, index) => ({
    id: index + 1,
    name,
    isListed: true,
  })),
)
export const listedSpecs = () => specNames.filter(one => one.isListed).map(({ id, name }) => ({ id, attr_name: name }))

/** Looks a name up; an unknown one becomes a custom spec. */
export const specNamed = (name: string) =>
  specNames.find(one => one.name === name) ?? specNames.add({ name, isListed: false })

/** The values that each shop has made. `spec` is a name, such as "颜色". */
export const specValues = table<{ id: number; shop: number; spec: string; text: string }>('spec values', () =>
  goods.all.flatMap(({ shop, specs }) =>
    specs.flatMap(({ name, values }) => values.map(value => ({ ...value, shop, spec: name }))),
  ),
)

/** The shop's value with this text, made if there is none. */
export const specValue = (shop: number, spec: string, text: string) =>
  specValues.find(one => one.shop === shop && one.spec === spec && one.text === text) ??
  specValues.add({ shop, spec, text })
