import type { PageSample } from '../../core/pages'

export const pages: PageSample[] = [{ route: 'pages/template/wallet/changePayPwd', as: '13800000001' }]
