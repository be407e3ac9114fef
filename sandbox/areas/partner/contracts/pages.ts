/*
 * Lists sample calls of the contract pages, each with the user to open it as and, where needed, a
 * query and stored values.
 */
import type { PageSample } from '../../../core/pages'
import { authKey, handwrittenContract } from './contracts'

const as = '13800000003'
const invitation = { id: 31, fid: 8, source: 'comp' }

/**
 * The `type` of the two `sign` samples names a field of the handwritten contract, and the stored
 * text repeats that field's `intro`. The list gets `authKey`, as `writingsFrom` refuses a signing
 * with any other key.
 */
export const pages: PageSample[] = [
  { route: 'pages/tools/contract/contractDetail', as, query: invitation },
  { route: 'pages/tools/contract/AnchorAuthentication', as, query: invitation },
  { route: 'pages/tools/contract/signList', as, query: { id: handwrittenContract, key: authKey } },
  { route: 'pages/tools/contract/sign', as, query: { type: 'w_name' }, stored: { signIntro: '本人姓名' } },
  {
    route: 'pages/tools/contract/sign',
    as,
    query: { type: 'w_promise' },
    stored: { signIntro: '本人已阅读并同意遵守以上全部条款' },
  },
  { route: 'pages/tools/contract/contractList', as },
  { route: 'pages/tools/contract/memberList', as, query: { id: 1 } },
]
