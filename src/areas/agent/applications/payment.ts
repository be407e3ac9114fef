import { orderName } from '@/areas/order/payment'
import { useFreshMoney } from '@/areas/wallet/moneyInfo'
import { useSubmit } from '@/common/data/submit'
import { usePayment } from '@/common/money/payment'
import { useNotice } from '@/common/navigation/notice'
import { accepted, request, type Id } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { usePage } from '@/kit/pages'

/** Pays an approved application. `reload` reads it again, where its state may have changed. */
export function useApplicationPayment(id: Id, reload: () => Promise<void>) {
  const page = usePage()
  const notice = useNotice()
  const freshMoney = useFreshMoney()

  let orderId: Id
  const payment = usePayment({
    variant: 'balance',
    wechatAs: 'wxpay',
    proof: {
      name: '订单状态',
      show() {
        publish('orderList')
        return Promise.all([reload(), freshMoney.read()])
      },
    },
    send: (pay_type, pay_password = '') =>
      request('order/orderPay', { pay_type, method: 'app', main_orderid: orderId, table: 'order_info', pay_password }),
  })

  /** The application's order, if it can still be paid. Otherwise the user has been told why not. */
  async function creatOrder() {
    const created = await accepted(request('goods_shengou/shengouPay', { id }))
    orderId = created.order_id
    const reading = request('order_operate/orderDetail', { order_id: orderId }, { isReturn: 1 })
    const { status, pay_info } = await accepted(reading)
    if (status !== 0) return void toast(status === 5 ? '订单已关闭，请重新申购' : '订单已失效，请重新申购')
    return { due: pay_info.pay_amount, balance: (await freshMoney.current())?.balance }
  }

  const { submit: pay } = useSubmit(async () => {
    const order = await creatOrder().finally(loading())
    if (page.isClosed) return
    if (!order) return reload()
    const orders = [orderName('order_info', orderId)]
    const { end } = await payment.pay({ money: order.due, balance: order.balance, orders })
    if (end === 'failed') await notice({ content: '支付失败，请稍后再试' })
    if (end === 'paid') {
      publish('orderList')
      void freshMoney.read()
      await notice({ content: '支付成功' })
      await page.close()
    }
  })
  return { payment, pay }
}
