import type { PageSample } from '../../../core/pages'
import { startIn } from '../shops'

const as = '13800000004'

export const pages: PageSample[] = [
  { route: 'pages/business/storeManagement/discussManage', as, stored: startIn(7, 2) },
  { route: 'pages/business/storeManagement/discussDetail', as, stored: startIn(2, 1), query: { id: 8001 } },
]
