/*
 * Opens the wheel's page as one sample user.
 */
import type { PageSample } from '../../../core/pages'

export const pages: PageSample[] = [{ route: 'pages/template/member_center/activity', as: '13800000001' }]
