import type { Entry } from './catalogue'
import type { Listing } from './listing'

const tableAndScript = `<h3>冲泡建议</h3>
<table><tbody><tr><th>水温</th><th>投茶</th><th>出汤</th></tr><tr><td>95℃</td><td>5克</td><td><span style="color:#c0392b">10秒</span></td></tr></tbody></table>
<script>document.title = 'script ran'</script><p><img src="/files/pic/teapot.png" width="240" onload="document.title = 'script ran'"></p>`

/** More goods of 阿岚茶室, for its back office: a third page on sale, and some in every other status. */
// prettier-ignore
export const teaRoomGoods: [Entry, Partial<Listing>?][] = [
  [['凤庆滇红金针 200g', 'tin-of-black-tea teapot', '茶叶', 98, 118, 860, '满披金毫，蜜香明显，冷泡也好喝。'], { description: tableAndScript, template: 25, isNew: true }],
  [['月光白 散装 100g', 'tin-of-white-tea herb', '茶叶', 66, 78, 540, '阴干不炒，越存越甜。', { specs: { 年份: { 今年春: 0, 三年陈: 30 } } }]],
  [['茉莉龙珠 罐装 150g', 'tin-of-jasmine-tea teapot', '茶叶', 58, 69, 730, '七窨一提，只闻花香不见花。'], { giveaway: 1 }],
  [['桂花乌龙 三角包 20袋', 'tin-of-osmanthus-tea teacup-without-handle', '茶叶', 36, 45, 910, '办公室一杯一袋，可以续三次水。'], { giveaway: 2 }],
  [['小青柑 250g', 'tin-of-citrus-tea tangerine', '茶叶', 88, 108, 420, '一颗一泡，柑香解腻。', { specs: { 规格: { 袋装: 0, 木盒装: 28 }, 净含量: { '250g': 0, '500g': 80 } } }]],
  [['下关沱茶 100g×5', 'tea-cake teapot', '茶叶', 75, 90, 388, '老配方，烟香里带回甘。']],
  [['苦荞茶 500g', 'tin-of-buckwheat-tea', '茶叶', 26, 32, 655, '不含咖啡因，晚上也能喝。']],
  [['陈皮白茶 小方片 30片', 'tin-of-citrus-tea', '茶叶', 79, 96, 274, '一片一泡，焖着喝更甜。']],
  [['建水红陶壶 180ml', 'teapot', '茶具', 368, 428, 96, '手工磨光，出水利落。']],
  [['竹制茶盘 可储水', 'tea-tray', '茶具', 128, 158, 143, '整竹压制，不易开裂。']],
  [['冷泡茶玻璃杯 300ml', 'tumbler-glass', '茶具', 39, 49, 312, '加厚杯底，加冰也不炸。']],
  [['黑檀茶筷 两双', 'chopsticks', '茶具', 56, 68, 87, '夹茶点、拨茶叶都顺手。']],
  [['棉麻茶席 手工蓝染', 'table-runner', '茶具', 45, 58, 121, '一米二长，可以水洗。']],
  [['烤乳扇 10片', 'cheese-wedge', '零食糕点', 32, 39, 468, '配玫瑰酱，微波二十秒。']],
  [['明前单芽 头采 50g', 'tin-of-spring-tea seedling', '茶叶', 188, 228, 0, '今早刚下山的头一批。'], { status: 1 }],
  [['桃花酿 500ml', 'sake cherry-blossom', '酒水', 68, 88, 0, '春天限定。'], { status: 3, reviewRemark: '酒类商品请补充食品经营许可证' }],
  [['中秋茶礼盒', 'wrapped-gift moon-cake', '茶叶', 268, 328, 640, '两罐茶配四枚月饼。'], { status: 2, template: 25 }],
  [['冷泡茶冰格 两只装', 'ice', '茶具', 29, 39, 205, '一格一杯，夏天用得上。'], { status: 2, giveaway: 1 }],
  [['新年茶历', 'spiral-calendar', '茶叶', 158, 198, 0, '一周一泡，喝满一年。'], { status: 5 }],
  [['冰岛古树 生饼 200g', 'tea-cake deciduous-tree', '茶叶', 880, 980, 60, '今年只压了六十饼。', { soldOut: '' }], { status: 6 }],
  [['去年的春茶尝鲜装', 'tin-of-spring-tea leaf-fluttering-in-wind', '茶叶', 29, 39, 980, '三款各一泡。'], { status: 0 }],
]
