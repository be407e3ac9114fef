const goodsOrder = {
  types: ['仅退款', '退款退货'],
  reasons: ['多拍/错拍/不想要', '未按承诺时间发货', '快递无跟踪记录', '缺货', '其他'],
}
const serviceOrder = {
  types: ['仅退款'],
  reasons: ['付款金额错误', '未到店消费', '付错商家', '商家不接待', '消费不满意', '其他'],
}

/** The host knows each entry by its place, counted from 1. */
const numbered = (texts: string[]) => texts.map((text, index) => ({ value: index + 1, text }))

/** The types and reasons that the older application offers for a kind of order. */
export function choicesFor(is_under: string | undefined) {
  const { types, reasons } = is_under === '1' ? goodsOrder : serviceOrder
  return { types: numbered(types), reasons: numbered(reasons) }
}
