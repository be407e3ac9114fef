/*
 * Opens the category page and the shopping page without a query.
 */
import type { PageSample } from '../../../core/pages'

export const pages: PageSample[] = [{ route: 'pages/classification/classification' }, { route: 'pages/shopping/index' }]
