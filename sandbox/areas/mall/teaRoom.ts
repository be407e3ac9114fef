import type { Entry } from './catalogue'
import type { Listing } from './listing'

const tableAndScript = `<h3>冲泡建议</h3>
<table><tbody><tr><th>水温</th><th>投茶</th><th>出汤</th></tr><tr><td>95℃</td><td>5克</td><td><span style="color:#c0392b">10秒</span></td></tr></tbody></table>
<script>document.title = 'script ran'</script><p><img src="/files/pic/teapot.png" width="240" onload="document.title = 'script ran'"></p>`

/** More goods of 阿岚茶室, for its back office: a third page on sale, and some in every other status. */
// prettier-ignore
export const teaRoomGoods: [Entry, Partial<Listing>?][] = [
  [['凤庆滇红金针 200g', 'maple-leaf teapot', '茶叶', 98, 118, 860, '满披金毫，蜜香明显，冷泡也好喝。'], { description: tableAndScript, template: 25, isNew: true }],
  [['月光白 散装 100g', 'crescent-moon herb', '茶叶', 66, 78, 540, '阴干不炒，越存越甜。', { specs: { 年份: { 今年春: 0, 三年陈: 30 } } }]],
  [['茉莉龙珠 罐装 150g', 'blossom teapot', '茶叶', 58, 69, 730, '七窨一提，只闻花香不见花。'], { giveaway: 1 }],
  [['桂花乌龙 三角包 20袋', 'fallen-leaf teacup-without-handle', '茶叶', 36, 45, 910, '办公室一杯一袋，可以续三次水。'], { giveaway: 2 }],
  [['小青柑 250g', 'melon teapot', '茶叶', 88, 108, 420, '一颗一泡，柑香解腻。', { specs: { 规格: { 袋装: 0, 木盒装: 28 }, 净含量: { '250g': 0, '500g': 80 } } }]],
  [['下关沱茶 100g×5', 'chestnut teapot', '茶叶', 75, 90, 388, '老配方，烟香里带回甘。']],
  [['苦荞茶 500g', 'ear-of-corn', '茶叶', 26, 32, 655, '不含咖啡因，晚上也能喝。']],
  [['陈皮白茶 小方片 30片', 'chocolate-bar', '茶叶', 79, 96, 274, '一片一泡，焖着喝更甜。']],
  [['建水紫陶壶 180ml', 'amphora', '茶具', 368, 428, 96, '无釉磨光，出水利落。']],
  [['竹制茶盘 可储水', 'pine-decoration', '茶具', 128, 158, 143, '整竹压制，不易开裂。']],
  [['高硼硅公道杯 300ml', 'tumbler-glass', '茶具', 39, 49, 312, '加厚杯壁，断水干净。']],
  [['茶道六君子 黑檀', 'chopsticks', '茶具', 56, 68, 87, '茶夹、茶则、茶针一套配齐。']],
  [['棉麻茶席 手工蓝染', 'framed-picture', '茶具', 45, 58, 121, '一米二长，可以水洗。']],
  [['烤乳扇 10片', 'cheese-wedge', '零食糕点', 32, 39, 468, '配玫瑰酱，微波二十秒。']],
  [['明前单芽 头采 50g', 'seedling', '茶叶', 188, 228, 0, '今早刚下山的头一批。'], { status: 1 }],
  [['桃花酿 500ml', 'cherry-blossom sake', '酒水', 68, 88, 0, '春天限定。'], { status: 3, reviewRemark: '酒类商品请补充食品经营许可证' }],
  [['中秋茶礼盒', 'full-moon wrapped-gift', '茶叶', 268, 328, 640, '两罐茶配四枚月饼。'], { status: 2, template: 25 }],
  [['冷泡茶瓶 500ml', 'ice', '茶具', 29, 39, 205, '自带滤网，夏天用得上。'], { status: 2, giveaway: 1 }],
  [['新年茶历', 'spiral-calendar', '茶叶', 158, 198, 0, '一周一泡，喝满一年。'], { status: 5 }],
  [['冰岛古树 生饼 200g', 'deciduous-tree', '茶叶', 880, 980, 60, '今年只压了六十饼。', { soldOut: '' }], { status: 6 }],
  [['去年的春茶尝鲜装', 'leaf-fluttering-in-wind', '茶叶', 29, 39, 980, '三款各一泡。'], { status: 0 }],
]
