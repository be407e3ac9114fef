/*
 * Seeds the shops and the two-level category tree that the mall's goods refer to by id. Shop ids
 * are written out or come with storeSeeds, while category ids follow from positions in `tree`.
 * departmentOf climbs the one step from a category to its parent.
 */
import { table } from '../../core/tables'
import { storeSeeds } from '../local/storeSeeds'

export interface Shop {
  id: number
  name: string
  /** The owner's user id. */
  owner: number
  /** 1: online shop; 2: local shop. */
  type: 1 | 2
  /**
   * A relative path such as pic/teapot.png; handlers pass it through picture() with the origin
   * before sending it.
   */
  picture: string
  /**
   * A decimal in text form, which has to stay numeric because shop/shopDetails calculates two more
   * scores from it.
   */
  star: string
}

const shop = (id: number, name: string, owner: number, type: 1 | 2, emoji: string, star: string): Shop => ({
  id,
  name,
  owner,
  type,
  picture: `pic/${emoji}.png`,
  star,
})

/**
 * Follows, coupon offers and themes refer to these ids by number, so renumbering a shop would move
 * them to another one. Ids from storeSeeds must not repeat 1 to 10.
 */
export const shops = table<Shop>('shops', () => [
  shop(1, '小满农场', 3, 1, 'sheaf-of-rice', '4.9'),
  shop(2, '阿岚茶室', 4, 1, 'teapot', '4.9'),
  shop(3, '陈掌柜杂货铺', 5, 1, 'convenience-store', '4.7'),
  shop(4, '鹿野户外', 2, 1, 'camping', '4.8'),
  shop(5, '青禾家居', 8, 1, 'couch-and-lamp', '4.8'),
  shop(6, '山木手作', 1, 1, 'artist-palette', '5.0'),
  shop(7, '阿岚茶室（古城店）', 4, 2, 'teacup-without-handle', '4.8'),
  shop(8, '小满洱海食堂', 3, 2, 'pot-of-food', '4.6'),
  shop(9, '陈掌柜五金修理', 5, 2, 'toolbox', '4.5'),
  shop(10, '青禾花店', 8, 2, 'bouquet', '4.9'),
  ...storeSeeds().map(({ id, name, owner, emoji, star }) => shop(id, name, owner, 2, emoji, star)),
])

export interface Category {
  id: number
  name: string
  /** 0 for a top-level category. */
  parent: number
  picture: string
}

/**
 * The order matters, as it decides the ids: inserting an entry renumbers those after it. Each
 * subcategory maps to its emoji, and the first one also serves as the picture of its parent.
 */
const tree = {
  推荐: { 当季水果: 'grapes', 人气好茶: 'tin-of-green-tea', 轻装出门: 'backpack' },
  食品生鲜: {
    水果: 'red-apple',
    蜂蜜滋补: 'honey-pot',
    粮油干货: 'sheaf-of-rice',
    肉禽蛋: 'egg',
    零食糕点: 'cookie',
  },
  茶饮酒水: { 茶叶: 'tin-of-green-tea', 咖啡: 'hot-beverage', 酒水: 'sake', 茶具: 'teacup-without-handle' },
  居家日用: {
    床品家具: 'bed',
    厨房用具: 'cooking',
    清洁纸品: 'tissue-box',
    收纳杂货: 'basket',
    绿植园艺: 'potted-plant',
    五金工具: 'toolbox',
  },
  服饰鞋包: { 女装: 'dress', 男装: 't-shirt', 鞋靴: 'running-shoe', 箱包: 'handbag', 配饰: 'scarf' },
  户外运动: { 露营: 'tent', 骑行: 'bicycle', 球类: 'basketball', 垂钓: 'fishing-pole' },
  母婴玩具: { 玩具: 'teddy-bear', 喂养: 'baby-bottle' },
  数码文具: { 影音: 'headphone', 文具: 'fountain-pen', 乐器: 'guitar' },
}

/**
 * 食品生鲜 is the second entry, so it gets id 2, and its children 水果 and 蜂蜜滋补 get 200 and 201. The
 * eight entries take ids 1 to 8, which leaves 9 free for the last row; a ninth entry in `tree`
 * would collide with it.
 */
export const categories = table<Category>('categories', () => [
  ...Object.entries(tree).flatMap(([name, inner], i) => [
    { id: i + 1, name, parent: 0, picture: `pic/${Object.values(inner)[0]}.png` },
    ...Object.entries(inner).map(([name, emoji], j) => ({
      id: (i + 1) * 100 + j,
      name,
      parent: i + 1,
      picture: `pic/${emoji}.png`,
    })),
  ]),
  { id: 9, name: '其他好物', parent: 0, picture: 'pic/wrapped-gift.png' },
])

/** The top-level category that a category lies under, or the category itself. */
export function departmentOf(id: number) {
  const category = categories.get(id)!
  // 201 has parent 2 and gives 食品生鲜. A top-level category has parent 0, which is no category's id,
  // so the lookup finds nothing and the category itself is returned.
  return categories.get(category.parent) ?? category
}
