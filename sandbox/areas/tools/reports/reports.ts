/*
 * Holds the area reports, the products they are about and the seeds that fill the table. Short
 * tuples give what differs between reports, and the table's factory adds ids, prices and contact
 * details. The handlers and the panel's card then work on these same rows.
 */
import { area } from '../../../core/regions'
import { table } from '../../../core/tables'

/**
 * Sent out as `audit_status`. `as const` keeps the literal types that `Report.status` asks for.
 */
export const [inReview, passed, rejected] = [1, 2, 3] as const

/**
 * The last one can't be chosen for a report, but must stay, since a seeded report takes its name
 * from here.
 */
export const products = [
  { id: 1, name: '云雾绿茶礼盒', isOffered: true },
  { id: 2, name: '高山土蜂蜜', isOffered: true },
  { id: 3, name: '手工鲜花饼', isOffered: true },
  { id: 4, name: '古法红糖（已停产）', isOffered: false },
]

export interface Report {
  id: number
  userId: number
  status: 1 | 2 | 3
  /**
   * The region's numeric code, from which the province and the city are derived.
   */
  district: number
  productId: number
  shop: string
  /**
   * Text with two decimals, such as '6800.00'.
   */
  price: string
  /**
   * HTML, not plain text.
   */
  plan: string
  reporter: string
  tel: string
  /**
   * Filled on rejecting and emptied when the report is handed in again.
   */
  reason: string
}

const plan =
  '<p style="text-align:center"><b><span style="font-size:22px">首年合作方案</span></b></p>' +
  '<p>门店设<span style="color:#e8442e">品牌专柜</span>一组，<span style="background-color:#fff3b0">首批进货不少于 200 份</span>。</p>' +
  '<ol><li>平台提供陈列物料和店员培训</li><li>每季度联合举办一场品鉴会</li><li>年销满 2,000 份返利 5%</li></ol>' +
  '<p><img src="/files/banner/tea.png" alt="图像" width="100%"></p><div><hr></div>' +
  '<p><span style="font-size:12px">以上条款以双方签署的合同为准。</span></p>'
const hostilePlan =
  '<p>先试销三个月，再定年度任务。</p><script>document.title="hacked"</script>' +
  '<img src="/files/pic/honey-pot.png" width="120" onload="document.title=\'hacked\'">' +
  '<p><a href="javascript:alert(1)">查看门店照片</a></p>'

type Seed = [
  userId: number,
  status: Report['status'],
  district: string,
  productId: number,
  shop: string,
  more?: Partial<Report>,
]
/**
 * The position gives the id, so a new seed belongs at the end: the pages' samples rely on 2 and 3.
 * The generated rows alternate between users 3 and 4 and go round products 1 to 3.
 */
const seeds: Seed[] = [
  [1, inReview, '洱源县', 1, '茈碧湖茶庄'],
  // Occupies 大理市 for the first product.
  [1, passed, '大理市', 1, '阿岚茶室（古城店）'],
  [1, rejected, '剑川县', 2, '沙溪山货铺', { reason: '合作价低于区域指导价，请调整后重新提交。' }],
  [1, rejected, '鹤庆县', 4, '新华村特产店', { reason: '该产品已停产，请更换产品。' }],
  [1, inReview, '宾川县', 2, '鸡足山蜂蜜坊', { plan: hostilePlan }],
  ...'五华区 盘龙区 官渡区 呈贡区 武侯区 锦江区 青羊区 金牛区 上城区 拱墅区 滨江区 余杭区'
    .split(' ')
    .map((district, at): Seed => [3 + (at % 2), passed, district, 1 + (at % 3), `${district.slice(0, 2)}优选生活馆`]),
]
/**
 * Needs an entry for each user id among the seeds.
 */
const reporters: Record<number, string> = { 1: '杨小满', 3: '赵青禾', 4: '李望山' }

/**
 * The price rises by 500 a row: the second report costs '7300.00'. `more` is spread last so that
 * it can replace the plan or the reason.
 */
export const reports = table<Report>('area reports', () =>
  seeds.map(([userId, status, district, productId, shop, more], at) => ({
    id: at + 1,
    userId,
    status,
    district: area(district),
    productId,
    shop,
    price: `${6800 + at * 500}.00`,
    plan,
    reporter: reporters[userId]!,
    tel: `1380000000${userId}`,
    reason: '',
    ...more,
  })),
)
