export {}

declare module '@/kit/pages' {
  // Lists and records arrive as JSON text.
  interface PageInputs {
    /** Each keyword is followed by a blank. */
    'pages/business/templete/keyWord': { query: { g_keywords: string } }
    'pages/business/goodsManage/remarkes': { query: { remarkes: string } }
    'pages/business/goodsManage/userRules': { query: { sg_service_rule: string } }
    'pages/business/goodsManage/info': { query: { sg_service_detail: string } }
    /** `info` is the group at position `idx`. */
    'pages/business/goodsManage/infoDetail': { query: { idx: number; info: string } }
    'pages/business/goodsManage/parameterSet': { query: { parameterArr: string } }
    /** The codes, joined by ",". */
    'pages/business/goodsManage/userPower': { query: { g_interests_protection: string } }
  }
}
