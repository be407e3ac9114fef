export {}

declare module '@/kit/pages' {
  interface PageInputs {
    /** `gd_content` is the description's HTML as a JSON string. */
    'pages/business/goodsManage/goodsInfo': { query: { gd_content?: string } }
  }
}
