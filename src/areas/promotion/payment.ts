/** For a payment without a result: the money may have moved. */
export const lostPaymentText = '没有收到支付结果，请稍后查看'
