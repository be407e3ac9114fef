import type { PageSample } from '../../../../core/pages'

const as = '13800000004'
const group = {
  class_name: '茶点',
  attribute: [
    { name: '玫瑰鲜花饼', num: '4块', price: '32' },
    { name: '烤乳扇', num: '2份', price: '30' },
  ],
}
const rules = [{ brand_name: '有效期', brand_val: '购买后90天内有效，周末、节假日通用' }]
const parameters = [
  { title: '产地', content: '云南凤庆' },
  { title: '储存方式', content: '密封、避光、防潮' },
]

export const pages: PageSample[] = [
  { route: 'pages/business/templete/keyWord', as, query: { g_keywords: '下午茶 双人套餐 苍山 ' } },
  { route: 'pages/business/goodsManage/remarkes', as, query: { remarkes: '可免费续水，茶点可打包。' } },
  { route: 'pages/business/goodsManage/userRules', as, query: { sg_service_rule: JSON.stringify(rules) } },
  { route: 'pages/business/goodsManage/info', as, query: { sg_service_detail: JSON.stringify([group]) } },
  { route: 'pages/business/goodsManage/infoDetail', as, query: { idx: 0, info: JSON.stringify(group) } },
  { route: 'pages/business/goodsManage/examine', as },
  { route: 'pages/business/goodsManage/parameterSet', as, query: { parameterArr: JSON.stringify(parameters) } },
  { route: 'pages/business/goodsManage/userPower', as, query: { g_interests_protection: '1' } },
]
