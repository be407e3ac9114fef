/** A service's title, member price in yuan, and the emoji of its picture. */
export type Offer = [title: string, price: number, emoji: string]

/** A category of local shops, and what its seeded stores are called and sell. */
export interface Trade {
  id: number
  name: string
  /** What the category's entry sends as `source` from the picker; may be empty. */
  path: string
  /** Endings of store names, each with the emoji of its pictures. The first is also the category's. */
  stores: Record<string, string>
  hours: [opens: string, closes: string]
  offers: Offer[]
}

export const trades: Trade[] = [
  {
    id: 1,
    name: '美食',
    path: 'food',
    stores: { 小馆: 'steaming-bowl', 火锅: 'pot-of-food', 烧烤: 'meat-on-bone', 饺子馆: 'dumpling' },
    hours: ['10:00', '23:00'],
    offers: [
      ['招牌双人餐', 118, 'shallow-pan-of-food'],
      ['家宴六人餐 含时蔬与主食', 328, 'pot-of-food'],
      ['工作日单人午餐', 26.8, 'bento-box'],
    ],
  },
  {
    id: 2,
    name: '茶饮咖啡',
    path: 'drinks',
    stores: { 咖啡: 'hot-beverage', 茶舍: 'teapot', 果饮: 'bubble-tea' },
    hours: ['08:30', '22:00'],
    offers: [
      ['双人下午茶', 68, 'shortcake'],
      ['当季饮品任选一杯', 19.9, 'cup-with-straw'],
    ],
  },
  {
    id: 3,
    name: '丽人养生',
    path: '',
    stores: { 美甲: 'nail-polish', 造型: 'barber-pole', 养生馆: 'lotus' },
    hours: ['10:00', '21:30'],
    offers: [
      ['90分钟深度护理', 198, 'lotion-bottle'],
      ['新客体验 45分钟', 59, 'sparkles'],
    ],
  },
  {
    id: 4,
    name: '生活服务',
    path: '',
    stores: { 锁行: 'key', 家修: 'toolbox', 快修: 'wrench' },
    hours: ['00:00', '24:00'],
    offers: [
      ['上门开锁换锁', 89, 'locked-with-key'],
      ['水电检修一次', 69, 'light-bulb'],
    ],
  },
  {
    id: 5,
    name: '鲜花手作',
    path: '',
    stores: { 花房: 'bouquet', 陶艺: 'amphora', 扎染坊: 'yarn' },
    hours: ['09:00', '20:00'],
    offers: [
      ['两小时手作课 含材料', 128, 'artist-palette'],
      ['亲子手作 一大一小', 188, 'teddy-bear'],
    ],
  },
  {
    id: 6,
    name: '运动健身',
    path: 'sport',
    stores: { 健身: 'flexed-biceps', 球馆: 'badminton', 单车: 'bicycle' },
    hours: ['07:00', '22:00'],
    offers: [
      ['单次畅玩卡', 39, 'ticket'],
      ['一对一教练课', 168, 'sports-medal'],
    ],
  },
  {
    id: 7,
    name: '民宿客栈',
    path: 'hotel',
    stores: { 客栈: 'house-with-garden', 山居: 'hut' },
    hours: ['00:00', '24:00'],
    offers: [
      ['庭院大床房一晚 含双早', 268, 'bed'],
      ['山景亲子房一晚', 398, 'sunrise-over-mountains'],
    ],
  },
  {
    id: 8,
    name: '休闲娱乐',
    path: '',
    stores: { 酒馆: 'clinking-beer-mugs', 民谣吧: 'guitar', 桌游: 'game-die' },
    hours: ['19:00', '02:00'],
    offers: [
      ['四人欢聚套餐', 158, 'party-popper'],
      ['双人夜场票', 78, 'admission-tickets'],
    ],
  },
  {
    id: 9,
    name: '亲子乐园',
    path: '',
    stores: { 乐园: 'carousel-horse', 绘本馆: 'books' },
    hours: ['10:00', '21:00'],
    offers: [
      ['全天畅玩 一大一小', 99, 'balloon'],
      ['十次成长卡', 599, 'puzzle-piece'],
    ],
  },
]
