import type { PageSample } from '../../core/pages'
import { startIn } from './shops'

const online = { as: '13800000004', stored: startIn(2, 1) }
const store = { as: '13800000004', stored: startIn(7, 2) }
const applicant = { as: '13800000005' }

const editedAddress = {
  id: 1,
  shop_id: '2',
  name: '阿岚',
  phone: '13800000004',
  address: '云南省大理白族自治州大理市大理镇人民路128号',
  is_default: 1,
  province: 530000,
  city: 532900,
  district: 532901,
  province_name: '云南省',
  city_name: '大理白族自治州',
  district_name: '大理市',
}

export const pages: PageSample[] = [
  { route: 'pages/business/shop/index', ...online },
  { route: 'pages/business/shop/echart', ...online },
  { route: 'pages/business/shop/shops', ...applicant, stored: startIn(3, 1) },
  { route: 'pages/business/shop/result', ...applicant, query: { shopId: 9001 } },
  { route: 'pages/business/shop/result', ...applicant, query: { shopId: 9002 } },
  { route: 'pages/business/shop/result', ...applicant, query: { shopId: 3 } },
  { route: 'pages/business/storeManagement/storeInfo', ...online },
  { route: 'pages/business/storeManagement/storeInfo', ...store },
  { route: 'pages/business/storeManagement/address', ...online },
  {
    route: 'pages/business/storeManagement/editAddress',
    as: online.as,
    query: { title: '编辑' },
    stored: { ...online.stored, info: editedAddress },
  },
  { route: 'pages/business/wallet/shopWallet', ...online },
  { route: 'pages/business/wallet/cashApply', ...online, query: { num: '1280.50' } },
  { route: 'pages/business/wallet/cashlog', ...online },
  { route: 'pages/business/wallet/invest', ...online },
]
