/*
 * Gives one sample of the check-in page, for one account.
 */
import type { PageSample } from '../../../core/pages'

export const pages: PageSample[] = [{ route: 'pages/template/set/checkin', as: '13800000001' }]
