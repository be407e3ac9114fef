/** The merchants' scanner recognises an order's code by this start, which is followed by the order's id. */
export const verificationPrefix = '../order/orderDetail?order_id='
