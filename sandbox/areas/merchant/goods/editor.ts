import type { GoodsBody, SpecRow } from '@/areas/merchant/goods/editor/api'
import type { BusinessHandlers, Texts } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { picture } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { freightTemplates } from '../../mall/freight'
import { valueTexts } from '../../mall/goods'
import { descriptionOf } from '../../mall/listing'
import { categories, shops } from '../../mall/shops'
import { ownShop } from '../shops'
import { centsFrom, ownGoods, stockFrom } from './own'
import { saveGoods, type GoodsDraft } from './save'
import { listedSpecs } from './specs'

interface Group {
  name: string
  values: string[]
}

const toSpecString = (groups: Group[]) => groups.map(({ name, values }) => `${name}:${values.join(',')};`).join('')
const parseSpecString = (text: string): Group[] =>
  text
    .split(';')
    .filter(Boolean)
    .map(group => {
      const [name, values] = group.split(':')
      if (!name || !values) return refuse('规格格式有误')
      return { name: name === fullName ? shortName : name, values: [...new Set(values.split(','))] }
    })

/** The merchants' list names this spec otherwise than its goods do. */
const [shortName, fullName] = ['净含量', '净重']

const numberedKeys = table<{ id: number; text: string }>('keys of combinations', () => [])

/** The order of the specs doesn't matter to a combination's key. That of a single spec is a number. */
function keyOf(specs: { name: string }[], values: string[]) {
  const text = values
    .map((value, at) => `${specs[at]!.name}:${value}`)
    .toSorted()
    .join(';')
  if (specs.length !== 1) return text
  return (numberedKeys.find(row => row.text === text) ?? numberedKeys.add({ text })).id
}

const combinationsOf = (groups: Group[]) =>
  groups
    .reduce<string[][]>((heads, { values }) => heads.flatMap(head => values.map(value => [...head, value])), [[]])
    .map(values => ({ key: keyOf(groups, values), values }))

function draftOf(sent: Texts<GoodsBody>, status: 1 | 5): GoodsDraft {
  const groups = parseSpecString(sent.spec_str)
  const combinations = combinationsOf(groups)
  return {
    status,
    title: sent.g_title,
    category: Number(sent.category_id),
    template: Number(sent.g_template_id),
    pictures: JSON.parse(sent.gd_goods_img),
    parameters: JSON.parse(sent.gd_attribute),
    protections: JSON.parse(sent.g_interests_protection),
    description: sent.gd_content,
    specs: groups.map(({ name }) => name),
    skus: (JSON.parse(sent.spec_list) as SpecRow[]).map(row => ({
      values: combinations.find(({ key }) => String(key) === String(row.key))?.values ?? refuse('商品规格有误'),
      fullPrice: centsFrom(row.price),
      price: centsFrom(row.partner_price),
      stock: stockFrom(row.stock),
      picture: row.thumb,
    })),
  }
}

/** The categories that goods can be put into. The first one, "推荐", is the platform's own selection. */
export const goodsCategories = () =>
  categories
    .filter(({ id, parent }) => !parent && id !== 1)
    .map(({ id, name }) => ({
      id,
      name,
      pid: 0,
      children: categories.filter(({ parent }) => parent === id).map(one => ({ id: one.id, name: one.name, pid: id })),
    }))

export const editorActions = {
  'goods/config': ({ shop_id }, { user }) => {
    ownShop(user, shop_id)
    return {
      cate_list: goodsCategories(),
      spec_list: listedSpecs().map(spec => (spec.attr_name === shortName ? { ...spec, attr_name: fullName } : spec)),
    }
  },
  'goods/genSpec': ({ shop_id, spec_str }, { user }) => {
    ownShop(user, shop_id)
    const groups = parseSpecString(spec_str)
    if (!groups.length) refuse('请选择规格')
    if (new Set(groups.map(({ name }) => name)).size < groups.length) refuse('规格名称重复')
    if (groups.reduce((count, { values }) => count * values.length, 1) > 200) refuse('规格组合不能超过200个')
    return {
      spec_str: toSpecString(groups),
      spec_group_arr: combinationsOf(groups).map(({ key, values }) => ({ key, name: values.join(' ') })),
      spec_arr: groups.map(({ name, values }) => ({
        spec_id: listedSpecs().find(spec => spec.attr_name === name)?.id ?? 0,
        spec_values: values.map(spec_value => ({ spec_value })),
      })),
    }
  },
  'goods/detail': ({ id }, { user, origin }) => {
    const one = ownGoods(user, id)
    return {
      gd_goods_img: one.pictures.map(path => picture(path, origin)),
      g_title: one.title,
      category_id: one.category,
      category_name: categories.get(one.category)!.name,
      g_template_id: one.template,
      g_template_name: freightTemplates.get(one.template)?.title,
      gd_attribute: one.parameters,
      g_interests_protection: one.protections,
      gd_content: descriptionOf(one, origin),
      spec_str: toSpecString(one.specs.map(({ name, values }) => ({ name, values: values.map(({ text }) => text) }))),
      spec_list: one.skus.map(sku => ({
        key: keyOf(one.specs, valueTexts(one, sku)),
        price: yuan(sku.fullPrice),
        partner_price: yuan(sku.price),
        stock: sku.stock,
        thumb: one.specs.length ? picture(sku.picture, origin) : '',
      })),
      g_status: one.status === 'erased' ? 0 : one.status,
      g_status_remark: one.reviewRemark,
    }
  },
  'goods/add': (sent, { user }) => {
    saveGoods(ownShop(user, sent.shop_id), draftOf(sent, sent.operate === '2' ? 5 : 1))
    return null
  },
  'goods/edit': (sent, { user }) => {
    const one = ownGoods(user, sent.id)
    saveGoods(shops.get(one.shop)!, draftOf(sent, 1), one)
    return null
  },
} satisfies Partial<BusinessHandlers>
