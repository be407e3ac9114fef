/*
 * Samples of the college pages. Apart from login and registration, they open with the first
 * student's token in storage.
 */
import { yuan } from '../../core/money'
import type { PageSample } from '../../core/pages'
import { sampleQuote } from './cart'
import { sampleToken } from './students'

const stored = { collegeToken: sampleToken }

/**
 * The payment page takes its amount in yuan and the priced cart's id from the query. Both come
 * from the seeded sample, so the page finds a matching row.
 */
export const pages: PageSample[] = [
  { route: 'pages/college/login' },
  { route: 'pages/college/register' },
  { route: 'pages/college/enter', stored },
  { route: 'pages/college/notice', stored },
  { route: 'pages/college/college', stored },
  { route: 'pages/college/class', query: { id: 1 }, stored },
  {
    route: 'pages/college/search',
    query: { id: 1 },
    stored: { ...stored, classSearchHistory: ['楷书', '太极', '茶'] },
  },
  { route: 'pages/college/pay', query: { a: yuan(sampleQuote.amount), u: sampleQuote.id }, stored },
  { route: 'pages/college/record', stored },
]
