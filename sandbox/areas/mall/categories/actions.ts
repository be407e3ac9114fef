/*
 * Answers which categories lie directly under a given one, and tells whether goods belong to a
 * category. It also registers pictures for the partner logos when the module loads.
 */
import type { Handlers } from '../../../core/handlers'
import { picture } from '../../../core/people'
import { emojiPictures } from '../../../services/cdn'
import type { Goods } from '../goods'
import { categories } from '../shops'

const partnerLogos = {
  'jingdong.png': 'package',
  'taobao.jpg': 'shopping-bags',
  'tianmaochaoshi.jpeg': 'shopping-cart',
  'pdd.jpg': 'leafy-green',
  'eleme.png': 'steaming-bowl',
  'meituanwiamai.jpg': 'motor-scooter',
  'meituan.jpg': 'fork-and-knife-with-plate',
  'didi.jpg': 'taxi',
  'xiecheng.png': 'airplane',
  'weipinghui.jpg': 'dress',
}
// Runs on import, so the logos are known only once this module has been loaded. The didi.jpg path,
// for example, is mapped to the "taxi" emoji.
for (const [file, emoji] of Object.entries(partnerLogos))
  emojiPictures.set(`zozive_daz/static/goods/shopping/${file}`, emoji)

/** Goods lie under their own category and under the one above it. */
export const liesUnder = ({ category }: Goods, id: string) =>
  [category, categories.get(category)!.parent].includes(Number(id))

export const categoryActions = {
  'index/child_categorylist': ({ category_id }, { origin }) => ({
    child_categorylist: categories
      .filter(({ parent }) => parent === Number(category_id))
      .map(one => ({ id: one.id, name: one.name, image: picture(one.picture, origin) })),
  }),
} satisfies Partial<Handlers>
