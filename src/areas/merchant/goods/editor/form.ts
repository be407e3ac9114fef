/*
 * Turns a loaded goods into editable fields, finds the first problem in them and builds the body
 * that a save sends. The save also runs the host's record through `formOf` and `bodyOf`, so that
 * edits are compared between bodies of the same shape. A default changed in one therefore affects
 * that comparison too.
 */
import { firstFault, onlinePriceChecks } from '../combinations/checks'
import { entriesOf } from '../combinations/rows'
import { protectionCodes } from '../protections'
import type { GoodsBody, LoadedGoods } from './api'

export type GoodsForm = ReturnType<typeof formOf>

/** The editor's fields, but for the pictures. Both sides of the switch "多规格" are kept; a save takes the one shown. */
export function formOf(goods: LoadedGoods = {}) {
  const isSpecs = !!goods.spec_str
  // With specs, the first row is just one combination, so the single fields stay blank instead of
  // taking its prices.
  const only = isSpecs ? undefined : goods.spec_list?.[0]
  return {
    g_title: goods.g_title ?? '',
    category_id: goods.category_id ?? '',
    cate: goods.category_name ?? '',
    g_template_id: goods.g_template_id ?? '',
    freight: goods.g_template_name ?? '',
    gd_attribute: goods.gd_attribute ?? [],
    g_interests_protection: protectionCodes(goods.g_interests_protection ?? []),
    gd_content: goods.gd_content ?? '',
    isSpecs,
    single: entriesOf({ price: only?.price, memberPrice: only?.partner_price, stock: only?.stock }),
    spec_str: goods.spec_str ?? '',
    spec_list: (isSpecs && goods.spec_list) || [],
  }
}

/** What is missing first, if anything. */
export function checkForm(form: GoodsForm, pictureCount: number) {
  const { isSpecs, single } = form
  // The order decides which message comes first. A stock of "0" passes, because `entriesOf` keeps
  // entries as text and only an empty text is falsy.
  const required: [isThere: unknown, message: string][] = [
    [pictureCount, '请上传商品主图'],
    [form.g_title.trim(), '请输入商品标题'],
    [form.category_id, '请选择商品类目'],
    [form.g_template_id, '请选择运费模板'],
    [form.gd_attribute.length, '请设置商品参数'],
    [form.g_interests_protection.length, '请设置权益保障'],
    [!isSpecs || form.spec_list.length, '请设置商品规格'],
    [isSpecs || single.price, '请输入商品价格'],
    [isSpecs || single.memberPrice, '请输入业务合伙人价'],
    [isSpecs || single.stock, '请输入商品库存'],
    [form.gd_content, '请输入商品详情'],
  ]
  const missing = required.find(([isThere]) => !isThere)?.[1]
  // Reached with nothing missing, this finds single entries that are filled but not valid numbers.
  return missing ?? (isSpecs ? undefined : firstFault([single], onlinePriceChecks)?.message)
}

export function bodyOf(form: GoodsForm, gd_goods_img: string[]): GoodsBody {
  const { g_title, category_id, g_template_id, gd_attribute, g_interests_protection, gd_content } = form
  const { price, memberPrice, stock } = form.single
  // The empty `spec_str` matters: `formOf` takes any other text as a sign of specs and would leave
  // the single fields blank.
  const specs = form.isSpecs
    ? { spec_str: form.spec_str, spec_list: form.spec_list }
    : { spec_str: '', spec_list: [{ key: '', price, partner_price: memberPrice, stock, thumb: '' }] }
  return {
    gd_goods_img,
    g_title,
    category_id,
    g_template_id,
    gd_attribute,
    g_interests_protection,
    gd_content,
    ...specs,
  }
}
