import type { PageSample } from '../../../core/pages'

const newcomer = { as: '13800000006', query: { type: 1, shopId: '' } }
const modification = { as: '13800000005', query: { type: 2, shopId: 9002 } }

export const pages: PageSample[] = [
  { route: 'pages/business/creatShop/index', as: newcomer.as },
  { route: 'pages/business/creatShop/cate', as: newcomer.as },
  { route: 'pages/business/creatShop/explain', ...newcomer },
  { route: 'pages/business/creatShop/step1', ...newcomer },
  { route: 'pages/business/creatShop/step1', ...modification },
  { route: 'pages/business/creatShop/step2', ...newcomer },
  { route: 'pages/business/creatShop/step3', ...newcomer },
  { route: 'pages/business/creatShop/step3', ...modification },
  { route: 'pages/business/creatShop/step4', ...newcomer },
]
